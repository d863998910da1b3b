import type { Item } from '@/items/records'
import type { PrdStatsFilter, PrdStatsGraph, PrdStatsPanel } from './records'
import { periodStart, setDefaultRange } from '@/core/dates/statsUtils'
import { draftOf } from '@/core/forms/draft'
import { reported } from '@/core/server/server'
import { useLoad } from '@/core/server/useLoad'
import { isRecord } from '@/core/storage'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getDefaultBuLine } from '@/items/ItemsService'
import { getFilter, saveFilter } from './PrdStatisticsService'
import { configOf, graphTypes } from './records'

/** Where a graph begins: on one item, over the last month by day, or for requests over the last three months by week. */
export function firstFilter(type: PrdStatsGraph['type'], item: Item): PrdStatsFilter {
  const filter: PrdStatsFilter = {
    periodType: type === 'PRD-REQUESTS' ? 'WEEK' : 'DAY',
    since: null,
    until: null,
    isChangedPeriod: false,
    group: [],
    items: [item],
    users: [],
    families: [],
    skus: [],
  }
  setDefaultRange(filter)
  return filter
}

/** A filter as it was saved, maybe by another version of the program; nothing when it can't be used. */
function readFilter(saved: unknown): PrdStatsFilter | null {
  if (!isRecord(saved) || !['DAY', 'WEEK', 'MONTH'].includes(saved.periodType as string)) return null
  const listOf = (field: string) => (Array.isArray(saved[field]) ? saved[field].filter(isRecord) : [])
  const named = (field: string) => listOf(field).map(owner => ({ ...owner, name: owner.name ?? '' }))
  const lists = {
    ...Object.fromEntries(['group', 'items'].map(field => [field, named(field)])),
    ...Object.fromEntries(['users', 'families', 'skus'].map(field => [field, listOf(field)])),
  }
  const filter = { ...saved, ...lists, isChangedPeriod: saved.isChangedPeriod === true } as PrdStatsFilter
  const isKey = (key: unknown) => typeof key === 'string' && !Number.isNaN(periodStart(filter.periodType, key).getTime())
  // A range that nobody chose goes with the calendar.
  if (!filter.isChangedPeriod || !isKey(filter.since) || !isKey(filter.until)) setDefaultRange(filter)
  return filter.group.length || filter.items.length ? filter : null
}

/** The panel in an answer of the server; nothing when the user has none. */
export function readPanel(saved: unknown): PrdStatsPanel | undefined {
  if (!isRecord(saved) || !Array.isArray(saved.graphsList)) return undefined
  const graphsList = saved.graphsList.filter(isRecord).flatMap((graph): PrdStatsGraph | [] => {
    const known = graphTypes.find(({ type }) => type === graph.type)
    return known ? { type: known.type, config: known.config, filter: readFilter(graph.filter) } : []
  })
  return { graphsList, viewType: saved.viewType === 'LIST' ? 'LIST' : 'BOX' }
}

/** Lets one save run at a time, and after it one more with what has become of the record meanwhile. */
export function saveInTurn(save: () => Promise<unknown>) {
  let isSaving = false
  let isDue = false
  return async function saveNow() {
    isDue = true
    if (isSaving) return
    isSaving = true
    try {
      while (isDue) {
        isDue = false
        await save().catch(reported)
      }
    } finally {
      isSaving = false
    }
  }
}

/** The user's own panel of charts. */
export function usePanel() {
  let kept: Item | undefined

  /** Where graphs begin; whoever has no business unit is told so. */
  async function getItem(isFresh: boolean): Promise<Item | undefined> {
    if (kept && !isFresh) return kept
    const found = await getDefaultBuLine()
    if (found) kept = found
    else showToast('warning', t('no_available_business_unit_msg'))
    return found
  }

  async function filterFor(type: PrdStatsGraph['type'], isFresh = false) {
    const item = await getItem(isFresh)
    return item && firstFilter(type, item)
  }

  /** What everybody starts with. */
  async function firstPanel(): Promise<PrdStatsPanel> {
    const item = await getItem(true)
    return {
      viewType: 'BOX',
      graphsList: item ? graphTypes.map(({ type }) => ({ type, config: configOf(type), filter: firstFilter(type, item) })) : [],
    }
  }

  /** What is to be saved, also while it isn't shown yet. */
  let current: PrdStatsPanel | undefined
  const save = saveInTurn(async () => current && (await saveFilter(current)))

  const panel = useLoad(async () => {
    const saved = readPanel(await getFilter())
    current = draftOf(saved ?? (await firstPanel()))
    if (!saved && current.graphsList.length) void save()
    return current
  })

  function replace(changed: PrdStatsPanel) {
    panel.value = current = changed
    void save()
  }

  /** Gives a graph its first filter; false when there is none. Meanwhile it has no filter. */
  async function resetFilter(graph: PrdStatsGraph, isFresh = false) {
    graph.filter = null
    const item = await getItem(isFresh)
    // Another type may have been chosen meanwhile, whose own answer may have come before.
    graph.filter ??= item ? firstFilter(graph.type, item) : null
    if (graph.filter) void save()
    return graph.filter !== null
  }

  return { panel, save, replace, filterFor, resetFilter }
}
