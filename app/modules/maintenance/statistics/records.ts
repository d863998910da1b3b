import type { GroupVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Item } from '@/items/records'
import type { RequestCategory } from '@/requests/records'
import type { StatsFilter } from '@/statistics/statsFilter'
import { setDefaultRange } from '@/core/dates/statsUtils'
import { normaliser } from '@/core/server/normalise'
import { isRecord } from '@/core/storage'

/** Records are kept whole as they were chosen, to show them again. */
export interface MntStatisticsFilter extends StatsFilter {
  internalItems: Item[]
  /** Those whose items are measured too. */
  customers: GroupVrkId[]
  /** An entry for each of these customers. */
  customerItems: Record<GroupVrkId, Item[]>
  users: User[]
  categories: RequestCategory[]
  isChangedPeriod: boolean
}

/** A week or a month; which fields it has depends on what was asked for. Times are milliseconds. */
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

/** What somebody looks at in a ranking. */
export interface RankingChoice {
  type?: RankingType
  /** The key of a period; without one the last whole period is shown. */
  period?: string
}

export function firstFilter(): MntStatisticsFilter {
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

/** The chosen items, the own ones first. */
export const itemsOf = ({ internalItems, customerItems }: MntStatisticsFilter): Item[] => [
  ...internalItems,
  ...Object.values(customerItems).flat(),
]
