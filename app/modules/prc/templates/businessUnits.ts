import type { PageQuery } from '@/core/server/server'
import type { PrcTemplate } from './records'
import { itemTypes } from '@/core/constants'
import { getSearchRole } from '@/core/pages/routeRolesUtils'
import { getAllItems } from '@/items/ItemsService'

/** Those whose orders the user plans. */
export const findBusinessUnits = (page: PageQuery): Promise<{ results: PrcTemplate['item'][] }> =>
  getAllItems(page, { type: [itemTypes.businessUnit], roleCode: getSearchRole() }, { shortInfo: true })
