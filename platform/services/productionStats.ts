/*
 * Answers queries for production figures by period, and keeps the targets that go with them. The
 * filter in a query is first turned into owners, each an item or the whole group, with its places,
 * productions and lines. The routes then pass an owner and a period to the statistics and mostly
 * return one row for each period. Targets are stored under a group, an item or null, a measure and
 * a type of period, so reading and writing build this key in the same function. The last two
 * routes keep one panel of filters for each user.
 */
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { PeriodType } from '../../app/core/dates/statsUtils.ts'
import type { Call } from '../core/api.ts'
import type { Fields } from '../core/fields.ts'
import { type Period, periodsIn, periodTypeIn, refuseFilter } from '../core/periods.ts'
import { managedUnitsOf } from '../items/itemTree.ts'
import { productionStatistics } from '../production/productionStatistics.ts'
import type { ProductionRecord } from '../records.ts'
import { refuseForm } from '../core/refusal.ts'
import { mayActAs, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { statsTargets, type TargetOwner } from '../core/statsTargets.ts'

const readers: RoleCode[] = [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR]
/**
 * The keys are the field names in the target form and in its answer. Reading and writing both walk
 * this table, so a new entry appears in both.
 */
const standing: Record<string, PeriodType> = { daily: 'DAY', weekly: 'WEEK', monthly: 'MONTH' }

const refuseTarget = (field: string) =>
  refuseForm({ [field]: [{ en: 'A target is a number from 0 to 100.', it: 'Il target è un numero da 0 a 100.' }] })

/** Production statistics and their targets. */
export const productionStats: Service = ({ at, records, now }) => {
  const { get, post } = at('vorkanta-production-stats')
  const { items, skus, statsPanels } = records

  // An unknown id and an item of another group end in the same refusal, because a missing item has
  // no group id to match.
  const ownItem = ({ caller }: Call, id: string) => {
    const item = items.find(id)
    return item?.groupId === caller.group.id ? item : refuseFilter()
  }

  /** Reads the filter in a query: the items and the whole group, if asked for, with their productions of the chosen SKUs. */
  function read(call: Call) {
    const { caller, query } = call
    requireRight(mayActAs(caller, ...readers))
    const figures = productionStatistics(records, now)
    const [skuIds, familyIds] = [query.texts('skuId'), query.texts('skuFamilyId')]
    // An empty list sets no limit, and if both lists are filled a production must match both. With
    // SKU 4 and family 2, a production of SKU 4 counts only if that SKU belongs to family 2.
    const isWanted = ({ skuId }: ProductionRecord) => {
      const sku = skus.find(skuId)
      return (!skuIds.length || skuIds.includes(String(sku?.id))) && (!familyIds.length || familyIds.includes(String(sku?.familyId)))
    }
    // The SKU filter narrows only `runs`. Figures computed from `places` or `lines`, such as those
    // for requests, cover the owner whatever SKUs were chosen.
    const ownerAt = (itemId: number | null, places: ReadonlySet<number>) => ({
      itemId,
      places,
      runs: figures.runsAt(places).filter(isWanted),
      lines: figures.linesIn(places),
    })
    const owners = query.texts('itemId').map(id => {
      const item = ownItem(call, id)
      return ownerAt(item.id, figures.placesOf(item.id))
    })
    // The group carries the item id null, which is also the key under which its targets are kept.
    const group = query.flag('group')
      ? ownerAt(null, new Set(items.where(({ groupId }) => groupId === caller.group.id).map(({ id }) => id)))
      : undefined
    // Routes that show a single owner use `one`: the group if asked for, otherwise the first item.
    // A query that names neither is refused here, whichever route asked.
    return { figures, owners, group, one: group ?? owners[0] ?? refuseFilter(), periods: periodsIn(query, caller.group.timeZoneId) }
  }
  type Asked = ReturnType<typeof read>
  type Owner = Asked['one']

  const targets = statsTargets(records)
  const ownerOf = ({ caller }: Call, itemId: number | null, periodType: PeriodType): TargetOwner => ({
    groupId: caller.group.id,
    itemId,
    measure: 'oee',
    periodType,
  })

  /** Registers a route that returns a row for each period, with a value for each item and for the whole group, if asked for. */
  const values = (
    path: string,
    valueOf: (figures: Asked['figures'], owner: Owner, period: Period) => number | null,
    more: (call: Call, asked: Asked) => (period: Period) => object = () => () => ({}),
  ) =>
    get(`productionActivities/${path}`, call => {
      const asked = read(call)
      // `more` runs once for each call and returns a function that runs for each period, so shared
      // preparation isn't repeated row by row.
      const rest = more(call, asked)
      return asked.periods.map(period => ({
        period: period.key,
        values: asked.owners.map(owner => ({ itemId: owner.itemId, val: valueOf(asked.figures, owner, period) })),
        groupVal: asked.group ? valueOf(asked.figures, asked.group, period) : null,
        ...rest(period),
      }))
    })

  values(
    'oee',
    (figures, { runs }, period) => figures.oeeIn(runs, period),
    (call, { one }) => {
      // If the query asks for the group and for items, the target is that of the group, because
      // `one` prefers it.
      const targetIn = targets.during(ownerOf(call, one.itemId, periodTypeIn(call.query)))
      return period => ({ target: targetIn(period) })
    },
  )
  values('goodPiecesProduction', (figures, { runs }, period) => figures.piecesIn(runs, 'good', period))
  values('scrapsProduction', (figures, { runs }, period) => figures.piecesIn(runs, 'scraps', period))
  values('scrapsPercentage', (figures, { runs }, period) => figures.scrapsShareIn(runs, period))

  get('productionActivities/processingTimes', call => {
    const { figures, one, periods } = read(call)
    return periods.map(period => ({ period: period.key, ...figures.timesIn(one.runs, one.lines, period) }))
  })
  get('productionRequests', call => {
    const { figures, one, periods } = read(call)
    return periods.map(period => ({ period: period.key, ...figures.requestsIn(one.places, period) }))
  })
  get('productionInstances', call => {
    const { figures, one, periods } = read(call)
    // Covers the filter as one stretch, from the start of the first period to the end of the last.
    // This needs at least one period, in order of time.
    return figures.delaysIn(one.runs, { start: periods[0]!.start, end: periods.at(-1)!.end })
  })

  get('productionActivities/oee/currentTarget', call => {
    requireRight(mayActAs(call.caller, ...readers))
    const itemId = call.query.has('itemId') ? ownItem(call, call.query.text('itemId')).id : null
    const known = Object.entries(standing).map(([field, type]) => [field, targets.standing(ownerOf(call, itemId, type))])
    return { ...Object.fromEntries(known), ...(itemId ? { itemId } : { group: true }) }
  })

  /** The owners of the targets in a form: item ids, or null for the whole group. */
  function ownersIn(call: Call): (number | null)[] {
    requireRight(mayActAs(call.caller, ...readers))
    const named = call.body.texts('itemId').map(id => ownItem(call, id).id)
    // Without the group flag and without items the list is empty, and the routes that use it then
    // change nothing.
    if (!call.body.flag('group')) return named
    // Targets of the whole group affect everybody in it, so the role alone isn't enough: the
    // caller must also manage at least one unit.
    requireRight(managedUnitsOf(items, call.caller).length > 0)
    return [null, ...named]
  }
  const percentIn = (body: Fields, field: string) => {
    // Both ends of the range are allowed: 0 and 100 pass, while 72.5, 101 and a missing number are
    // refused under the name of the field.
    const target = body.number(field)
    return target !== null && Number.isInteger(target) && target >= 0 && target <= 100 ? target : refuseTarget(field)
  }
  post('productionActivities/oee/currentTarget', call => {
    const owners = ownersIn(call)
    // A field left out of the form keeps its target, while a field without a number is passed on
    // as null. With daily 80 and weekly empty, DAY gets 80, WEEK gets null and MONTH isn't
    // touched.
    const changes = Object.entries(standing)
      .filter(([field]) => call.body.has(field))
      .map(([field, type]) => ({ type, target: call.body.number(field) === null ? null : percentIn(call.body, field) }))
    // By now all owners and values have been checked, so a refused form leaves no target changed.
    for (const owner of owners) for (const { type, target } of changes) targets.set(ownerOf(call, owner, type), target)
  })

  post('productionActivities/oee/target', call => {
    const target = percentIn(call.body, 'target')
    for (const itemId of ownersIn(call)) targets.set(ownerOf(call, itemId, periodTypeIn(call.body)), target, call.body)
  })

  get('userFilters', ({ caller }) => statsPanels.first(({ userId }) => userId === caller.user.id)?.panel)
  post('userFilters', ({ caller, body }) => {
    const known = statsPanels.first(({ userId }) => userId === caller.user.id)
    // The panel is replaced as a whole, not merged, so the client must send every filter that it
    // wants to keep.
    if (known) known.panel = body.all()
    else statsPanels.add({ userId: caller.user.id, panel: body.all() })
  })
}
