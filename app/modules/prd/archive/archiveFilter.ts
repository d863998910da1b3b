import type { RoleCode } from '@/core/constants'
import type { Item, Sku } from '@/items/records'
import type { ProductionsQuery } from '../records'
import type { ProductionTemplate } from '../templates/records'
import type { Range } from '@/components/pickers/dateTimes'
import { wholeDays } from '@/components/pickers/period'

export interface ArchiveFilter extends Range {
  items?: Item[] | null
  templates?: ProductionTemplate[] | null
  skus?: Sku[] | null
}

/** Converts the filter's records to the ids that the server expects. */
export function queryOf(filter: ArchiveFilter, roleCode: RoleCode | null): ProductionsQuery {
  return {
    ...wholeDays(filter),
    itemId: filter.items?.map(({ id }) => id),
    templateId: filter.templates?.map(({ id }) => id),
    skuId: filter.skus?.map(({ id }) => id),
    roleCode,
  }
}
