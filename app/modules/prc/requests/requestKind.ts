/*
 * Describes the requests of the prc module by taking over the production module's kind and
 * replacing what differs. The spread comes first, so the fields after it win.
 */
import type { RequestKind } from '@/requests/kinds'
import { modules, userTypes } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getAllItems, getMaintenanceItems } from '@/items/ItemsService'
import production from '../../prd/requests/requestKind'
import { PrcRequestsService } from '../PrcRequestsService'

const kind: RequestKind = {
  ...production,
  module: modules.prc,
  client: PrcRequestsService,
  itemLabel: 'item',
  searchItems: page => getAllItems(page, { roleCode: userTypes.PRD_OPERATOR }),
  list: {
    name: 'prc-requests',
    // System admins search the maintenance items without a role; others get items for the role of
    // the current route, read anew on each search.
    searchItems: page =>
      isSystemAdmin() ? getMaintenanceItems(page) : getAllItems(page, { roleCode: getCurrentRouteRole() }, { shortInfo: true }),
  },
}
export default kind
