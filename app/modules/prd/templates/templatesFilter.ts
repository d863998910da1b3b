import type { ProductionTemplate, TemplatesQuery, TemplateStatus } from './records'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'

export interface TemplatesFilter {
  /** Lines and business units. */
  item: ProductionTemplate['item'][]
  status: TemplateStatus[]
}

export const templatesQuery = ({ item, status }: TemplatesFilter): TemplatesQuery => ({
  itemId: item.map(({ id }) => id),
  status,
  roleCode: getCurrentRouteRole(),
})
