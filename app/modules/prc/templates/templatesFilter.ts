/*
 * Turns a filter made of whole records into search parameters made of ids, statuses and tag
 * descriptions.
 */
import type { Item } from '@/items/records'
import type { TemplateStatus } from '../../prd/templates/records'
import type { OrderTag } from '../orders/records'
import type { PrcTemplatesQuery } from './records'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'

export interface TemplatesFilter {
  /** Business units. */
  item: Item[]
  status: TemplateStatus[]
  tag: OrderTag[]
}
/**
 * A single shared object: changing its lists in place would change the empty filter for everyone
 * who uses it.
 */
export const noFilter: TemplatesFilter = { item: [], status: [], tag: [] }

export const templatesQuery = ({ item, status, tag }: TemplatesFilter): PrcTemplatesQuery => ({
  itemId: item.map(({ id }) => id),
  status,
  tag: tag.map(({ description }) => description),
  roleCode: getCurrentRouteRole(),
})
