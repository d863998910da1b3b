/*
 * Turns the filter with its whole records into the query for the server, which gets their ids. The
 * period goes through `wholeDays` on the way.
 */
import type { RoleCode } from '@/core/constants'
import type { Item, Sku } from '@/items/records'
import type { OrdersQuery } from '../ProductionOrderService'
import type { PrcTemplate } from '../templates/records'
import type { OrderStatus, OrderTag } from './records'
import type { Range } from '@/components/pickers/dateTimes'
import { wholeDays } from '@/components/pickers/period'

/** Holds whole records, so that their names can be shown. */
export interface OrdersFilter extends Range {
  businessUnits: Item[]
  items: Item[]
  tags: OrderTag[]
  skus: Sku[]
  templates: PrcTemplate[]
  /** Missing for concluded orders, which have a separate page. */
  status?: OrderStatus[]
}
/**
 * One shared object: replace its lists instead of pushing into them, or the change shows wherever
 * it is used.
 */
export const noFilter: OrdersFilter = { businessUnits: [], items: [], tags: [], skus: [], templates: [] }

const idsOf = <Id>(records: readonly { id: Id }[]) => records.map(({ id }) => id)

/**
 * Tags go by their description, as one that was just typed has no id. A field that isn't taken out
 * by name here ends up in `period`.
 */
export const queryOf = (
  { businessUnits, items, tags, skus, templates, status, ...period }: OrdersFilter,
  roleCode: RoleCode | null,
): OrdersQuery => ({
  ...wholeDays(period),
  businessUnitId: idsOf(businessUnits),
  itemId: idsOf(items),
  skuId: idsOf(skus),
  templateId: idsOf(templates),
  tag: tags.map(({ description }) => description),
  status,
  roleCode,
})
