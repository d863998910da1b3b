import type { ItemId } from '@/core/ids'
import type { Group, User } from '@/core/organisation/records'
import type { Item, Sku, SkuFamily } from '@/items/records'
import type { StatsFilter } from '@/statistics/statsFilter'
import { normaliser } from '@/core/server/normalise'

/** What the filter of a graph offers. */
export interface PrdGraphConfig {
  periodType: boolean
  /** Days, beside weeks and months. */
  dayPeriod: boolean
  skuFamily: boolean
  users: boolean
  group: boolean
  /** Several items, and the group beside them; else one item or the group. */
  multiItem: boolean
}

/** In the order in which they are offered. */
export const graphTypes = [
  { type: 'OEE', config: { periodType: true, dayPeriod: true, skuFamily: true, users: false, group: true, multiItem: true } },
  { type: 'WORKING-TIME', config: { periodType: true, dayPeriod: true, skuFamily: false, users: false, group: true, multiItem: false } },
  {
    type: 'PROCESS-ORDER-TIME',
    config: { periodType: false, dayPeriod: true, skuFamily: true, users: false, group: true, multiItem: false },
  },
  { type: 'GOOD-PROD-PIECES', config: { periodType: true, dayPeriod: true, skuFamily: true, users: false, group: true, multiItem: true } },
  { type: 'SCRAP-PROD-PIECES', config: { periodType: true, dayPeriod: true, skuFamily: true, users: false, group: true, multiItem: true } },
  { type: 'SCRAP-PROD-PERC', config: { periodType: true, dayPeriod: true, skuFamily: true, users: false, group: true, multiItem: true } },
  { type: 'PRD-REQUESTS', config: { periodType: true, dayPeriod: false, skuFamily: false, users: false, group: true, multiItem: false } },
] as const satisfies readonly { type: string; config: PrdGraphConfig }[]
export type GraphType = (typeof graphTypes)[number]['type']

export const configOf = (type: GraphType): PrdGraphConfig => graphTypes.find(known => known.type === type)!.config

/** Records are kept whole as they were chosen, to show them again. */
export interface PrdStatsFilter extends StatsFilter {
  /** The user's own, or none. */
  group: Pick<Group, 'id' | 'name'>[]
  items: Item[]
  users: User[]
  /** Either these or SKUs. */
  families: SkuFamily[]
  skus: Sku[]
  isChangedPeriod: boolean
}

export interface PrdStatsGraph {
  /** Missing while it is to be chosen. */
  type?: GraphType
  config?: PrdGraphConfig
  /** Null while it is being made. */
  filter: PrdStatsFilter | null
}

/** What one user has put together. */
export interface PrdStatsPanel {
  graphsList: PrdStatsGraph[]
  viewType: 'LIST' | 'BOX'
}

/** A period; which fields it has depends on what was asked for. */
export interface PrdStatsPoint {
  period: string
  values?: { itemId: ItemId; val: number | null }[]
  /** Of the whole group, when it was asked for. */
  groupVal?: number | null
  /** In percent. */
  target?: number | null
  /** Milliseconds. */
  active?: number
  pause?: number
  noWork?: number
  /** Requests that were closed with a manager, and without. */
  managerInvolvement?: number
  managerAbsence?: number
}
export const normalisePoint = normaliser<PrdStatsPoint>(
  { period: '', values: [] },
  { values: normaliser<{ val: number | null }>({ val: null }) },
)

/** A production, and by how much it took longer than planned. */
export interface PrdTimeDelta {
  po: string
  /** Milliseconds. */
  delta: number
}

/** In percent; what isn't set is missing or empty. */
export interface OeeTargets {
  daily?: number | null
  weekly?: number | null
  monthly?: number | null
  itemId?: ItemId | ItemId[] | null
  group?: boolean
}
