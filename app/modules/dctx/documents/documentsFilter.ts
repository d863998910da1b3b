import type { ModuleCode, RoleCode } from '@/core/constants'
import type { Item, Sku, Tag } from '@/items/records'
import type { DocumentsQuery } from '../DocumentsService'

export interface DocumentsFilter {
  tag: Tag[]
  item?: Item | null
  sku?: Sku | null
  /** Null asks for all, like the next one. */
  expired?: boolean | null
  moduleCode?: ModuleCode | null
}

/** Where only one module keeps documents, no other is asked for. */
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
