import type { GroupVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Item } from '@/items/records'
import type { RequestCategory } from '@/requests/records'
import type { StatsFilter } from '@/statistics/statsFilter'
import { setDefaultRange } from '@/core/dates/statsUtils'
import { normaliser } from '@/core/server/normalise'
import { isRecord } from '@/core/storage'

/** Contains whole records instead of ids, to show their names. */
export interface MntStatisticsFilter extends StatsFilter {
  internalItems: Item[]
  /** Customers whose items are included. */
  customers: GroupVrkId[]
  /** The chosen items of each of these customers. */
  customerItems: Record<GroupVrkId, Item[]>
  users: User[]
  categories: RequestCategory[]
  isChangedPeriod: boolean
}

/** Values of a week or month; the fields depend on the KPI. Times are in milliseconds. */
export interface MntKpiPoint {
  period: string
  avg?: number | null
  target?: number | null
  [count: string]: number | string | null | undefined
}

export interface RankingPoint {
  period: string
  ranking: { description: string; value: number }[]
}
export const normaliseRanking = normaliser<RankingPoint>({ period: '', ranking: [] })

/** Requests for assistance, or planned activities. */
export type RankingType = 'REQ' | 'PLAN'

/** The chosen view of a ranking. */
export interface RankingChoice {
  type?: RankingType
  /** Key of the chosen period; default: the last complete one. */
  period?: string
}

export function defaultFilter(): MntStatisticsFilter {
  const filter: MntStatisticsFilter = {
    periodType: 'WEEK',
    isChangedPeriod: false,
    internalItems: [],
    customers: [],
    customerItems: {},
    users: [],
    categories: [],
  }
  setDefaultRange(filter)
  return filter
}

export function isStatisticsFilter(value: unknown): value is MntStatisticsFilter {
  return (
    isRecord(value)
    && ['WEEK', 'MONTH'].includes(value.periodType as string)
    && typeof value.since === 'string'
    && typeof value.until === 'string'
    && ['internalItems', 'customers', 'users', 'categories'].every(field => Array.isArray(value[field]))
    && isRecord(value.customerItems)
    && Object.values(value.customerItems).every(Array.isArray)
  )
}

/** All chosen items. */
export const itemsOf = ({ internalItems, customerItems }: MntStatisticsFilter): Item[] => [
  ...internalItems,
  ...Object.values(customerItems).flat(),
]
