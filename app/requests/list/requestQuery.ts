import type { RoleCode } from '@/core/constants'
import type { RequestFilter } from '../records'
import { wholeDays } from '@/components/pickers/period'

export const noFilter: RequestFilter = { involved: null, status: [], malfunctionCategory: [], categoryId: [] }

/** Converts a filter to query parameters, for requests and planned activities. */
export function queryOf(filter: RequestFilter, roleCode: RoleCode | null) {
  const { involved, status, code, priority, item, malfunctionCategory, categoryId } = filter
  return {
    roleCode,
    involved,
    status,
    priority,
    code: code?.trim() || null,
    itemId: item?.id,
    malfunctionCategory: malfunctionCategory.map(({ id }) => id),
    categoryId: categoryId.map(({ id }) => id),
    ...wholeDays(filter),
  }
}
