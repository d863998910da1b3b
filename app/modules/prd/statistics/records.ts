import type { ItemId } from '@/core/ids'
import type { Group, User } from '@/core/organisation/records'
import type { Item, Sku, SkuFamily } from '@/items/records'
import type { StatsFilter } from '@/statistics/statsFilter'
import { normaliser } from '@/core/server/normalise'

/** The filter fields of a graph. */
export interface PrdGraphConfig {
  periodType: boolean
  /** Offers days in addition to weeks and months. */
  dayPeriod: boolean
  skuFamily: boolean
  users: boolean
  group: boolean
  /** Allows several items together with the group; otherwise one item or the group. */
  multiItem: boolean
}

/** In the order of the menu. */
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

/** Holds whole records, so that their names can be shown. */
export interface PrdStatsFilter extends StatsFilter {
  /** The user's group, or empty. */
  group: Pick<Group, 'id' | 'name'>[]
  items: Item[]
  users: User[]
  /** Either families or SKUs are set. */
  families: SkuFamily[]
  skus: Sku[]
  isChangedPeriod: boolean
}

export interface PrdStatsGraph {
  /** Missing until the user has chosen one. */
  type?: GraphType
  config?: PrdGraphConfig
  /** Null while the default filter is loading. */
  filter: PrdStatsFilter | null
}

/** A user's panel of graphs. */
export interface PrdStatsPanel {
  graphsList: PrdStatsGraph[]
  viewType: 'LIST' | 'BOX'
}

/** The figures of a period; each request returns other fields. */
export interface PrdStatsPoint {
  period: string
  values?: { itemId: ItemId; val: number | null }[]
  /** The value of the whole group. */
  groupVal?: number | null
  /** In percent. */
  target?: number | null
  /** Milliseconds. */
  active?: number
  pause?: number
  noWork?: number
  /** Requests closed with and without a manager. */
  managerInvolvement?: number
  managerAbsence?: number
}
export const normalisePoint = normaliser<PrdStatsPoint>(
  { period: '', values: [] },
  { values: normaliser<{ val: number | null }>({ val: null }) },
)

/** A production, and how much longer than planned it took. */
export interface PrdTimeDelta {
  po: string
  /** Milliseconds. */
  delta: number
}

/** In percent; targets that aren't set are missing or null. */
export interface OeeTargets {
  daily?: number | null
  weekly?: number | null
  monthly?: number | null
  itemId?: ItemId | ItemId[] | null
  group?: boolean
}
