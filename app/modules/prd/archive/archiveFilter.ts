import type { RoleCode } from '@/core/constants'
import type { Item, Sku } from '@/items/records'
import type { ProductionsQuery } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { endOfDay, startOfDay } from 'date-fns'
import { dateOf, type Range } from '@/components/pickers/dateTimes'
import { writeDate } from '@/core/dates/dates'

export interface ArchiveFilter extends Range {
  items?: Item[] | null
  templates?: ProductionTemplate[] | null
  skus?: Sku[] | null
}

const daysOf = ({ since, until }: Range) => {
  const [first, last] = [dateOf(since), dateOf(until)]
  return first && last && { first, last }
}

/** The filter holds whole records and days; the server wants identifiers, and the days from their first millisecond to their last. */
export function queryOf(filter: ArchiveFilter, roleCode: RoleCode | null): ProductionsQuery {
  const days = daysOf(filter)
  return {
    ...days && { since: startOfDay(days.first).getTime(), until: endOfDay(days.last).getTime() },
    itemId: filter.items?.map(({ id }) => id),
    templateId: filter.templates?.map(({ id }) => id),
    skuId: filter.skus?.map(({ id }) => id),
    roleCode,
  }
}

/** A single day is written once. */
export function writePeriod(filter: Range): string {
  const days = daysOf(filter)
  return days ? [...new Set([days.first, days.last].map(day => writeDate(day, 'd MMM yyyy').toUpperCase()))].join(' - ') : ''
}
