import type { Item } from '@/items/records'
import type { GraphType, PrdStatsFilter, PrdStatsGraph, PrdStatsPanel } from './records'
import { periodStart, setDefaultRange } from '@/core/dates/statsUtils'
import { autosaved } from '@/core/forms/autosaved'
import { draftOf } from '@/core/forms/draft'
import { useLoad } from '@/core/server/useLoad'
import { isRecord } from '@/core/storage'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getDefaultBuLine } from '@/items/ItemsService'
import { getFilter, saveFilter } from './PrdStatisticsService'
import { configOf, graphTypes } from './records'

/** Default filter of a graph: one item over the last month by day, or for requests over the last three months by week. */
export function defaultFilter(type: PrdStatsGraph['type'], item: Item): PrdStatsFilter {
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

/** Validates a saved filter, which may be from another version of the program. Null if it can't be used. */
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
  // Default ranges move on with the calendar.
  if (!filter.isChangedPeriod || !isKey(filter.since) || !isKey(filter.until)) setDefaultRange(filter)
  return filter.group.length || filter.items.length ? filter : null
}

/** Validates the panel of a response. Undefined if the user has none. */
export function readPanel(saved: unknown): PrdStatsPanel | undefined {
  if (!isRecord(saved) || !Array.isArray(saved.graphsList)) return undefined
  const graphsList = saved.graphsList.filter(isRecord).flatMap((graph): PrdStatsGraph | [] => {
    const known = graphTypes.find(({ type }) => type === graph.type)
    return known ? { type: known.type, config: known.config, filter: readFilter(graph.filter) } : []
  })
  return { graphsList, viewType: saved.viewType === 'LIST' ? 'LIST' : 'BOX' }
}

/**
 * The panel in a form that can be merged when several windows change it: graphs have ids, and each filter is in a list so that
 * it is merged as a whole.
 */
interface StoredPanel extends Pick<PrdStatsPanel, 'viewType'> {
  graphs: { id: string; type?: GraphType; filter: [PrdStatsGraph['filter']] }[]
}

/** Ids consist of the type and a number, as a type can occur several times. */
function toStored({ viewType, graphsList }: PrdStatsPanel): StoredPanel {
  const counts = new Map<GraphType | undefined, number>()
  const graphs = graphsList.map(({ type, filter }) => {
    const number = (counts.get(type) ?? 0) + 1
    counts.set(type, number)
    return { id: `${type} ${number}`, type, filter: [filter] as StoredPanel['graphs'][number]['filter'] }
  })
  return { viewType, graphs }
}
const fromStored = ({ viewType, graphs }: StoredPanel): PrdStatsPanel => ({
  viewType,
  graphsList: graphs.map(({ type, filter: [filter] }) => ({ type, config: type && configOf(type), filter })),
})

const stored = autosaved(
  async () => {
    const panel = readPanel(await getFilter())
    return panel && toStored(panel)
  },
  panel => saveFilter(fromStored(panel)),
)

/** The user's panel of graphs. */
export function usePanel() {
  let kept: Item | undefined

  /** The item for default filters; shows a message if the user has none. */
  async function getItem(isFresh: boolean): Promise<Item | undefined> {
    if (kept && !isFresh) return kept
    const found = await getDefaultBuLine()
    if (found) kept = found
    else showToast('warning', t('no_available_business_unit_msg'))
    return found
  }

  async function filterFor(type: PrdStatsGraph['type'], isFresh = false) {
    const item = await getItem(isFresh)
    return item && defaultFilter(type, item)
  }

  /** The default panel. */
  async function defaultPanel(): Promise<PrdStatsPanel> {
    const item = await getItem(true)
    return {
      viewType: 'BOX',
      graphsList: item ? graphTypes.map(({ type }) => ({ type, config: configOf(type), filter: defaultFilter(type, item) })) : [],
    }
  }

  const panel = useLoad(
    async () => {
      const saved = await stored.load()
      if (saved) return draftOf(fromStored(saved))
      const first = await defaultPanel()
      if (first.graphsList.length) void stored.save(toStored(first))
      return draftOf(first)
    },
    { once: true },
  )
  function save() {
    if (panel.value) void stored.save(toStored(panel.value))
  }

  function replace(changed: PrdStatsPanel) {
    panel.value = changed
    save()
  }

  /** Sets the default filter of a graph; false if there is none. The filter is null while loading. */
  async function resetFilter(graph: PrdStatsGraph, isFresh = false) {
    graph.filter = null
    const item = await getItem(isFresh)
    // The user may have chosen another type meanwhile, whose filter is set already.
    graph.filter ??= item ? defaultFilter(graph.type, item) : null
    if (graph.filter) save()
    return graph.filter !== null
  }

  return { panel, save, replace, filterFor, resetFilter }
}
