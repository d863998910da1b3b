import type { ModuleCode, RoleCode } from '@/core/constants'
import type { Item, Sku, Tag } from '@/items/records'
import type { DocumentsQuery } from '../DocumentsService'

export interface DocumentsFilter {
  tag: Tag[]
  item?: Item | null
  sku?: Sku | null
  /** Null: all; also for `moduleCode`. */
  expired?: boolean | null
  moduleCode?: ModuleCode | null
}

/** Filters by the only module if there is just one. */
export const queryOf = (
  { tag, item, sku, expired, moduleCode }: DocumentsFilter,
  roleCode: RoleCode | null,
  available: readonly ModuleCode[],
): DocumentsQuery => ({
  tag: tag.map(({ description }) => description),
  itemId: item?.id,
  skuId: sku?.id,
  expired,
  moduleCode: available.length === 1 ? available[0] : moduleCode,
  roleCode,
})
