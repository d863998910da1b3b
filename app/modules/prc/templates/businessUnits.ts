import type { PageQuery } from '@/core/server/server'
import type { PrcTemplate } from './records'
import { itemTypes } from '@/core/constants'
import { getSearchRole } from '@/core/pages/routeRolesUtils'
import { getAllItems } from '@/items/ItemsService'

/** Business units in which the user may plan orders. */
export const findBusinessUnits = (page: PageQuery): Promise<{ results: PrcTemplate['item'][] }> =>
  getAllItems(page, { type: [itemTypes.businessUnit], roleCode: getSearchRole() }, { shortInfo: true })
