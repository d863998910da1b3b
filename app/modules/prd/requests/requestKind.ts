/*
 * Joins the constants, searches and service clients of production into one `RequestKind` object,
 * which is the default export. The object holds no state of its own: its searches are functions
 * that run when they are called.
 */
import type { RequestKind } from '@/requests/kinds'
import { itemTypes, modules, userTypes } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { getAllItems } from '@/items/ItemsService'
import { ChatService } from '@/requests/clients'
import { searchCategories } from '../ProductionRequestCategoryService'
import { getLines } from '../ProductionService'
import { PrdRequestsService } from '../PrdRequestsService'

const kind: RequestKind = {
  module: modules.prd,
  notices: 'PRODUCTION',
  client: PrdRequestsService,
  chat: ChatService,
  categoryField: 'category',
  participantsField: 'assistances',
  operator: userTypes.PRD_OPERATOR,
  helpers: [
    { role: userTypes.PRD_SUPERVISOR, label: 'supervisor' },
    { role: userTypes.PRD_MANAGER, label: 'manager' },
  ],
  itemLabel: 'line',
  searchCategories,
  // Asks with the operator role whatever page is open, and for items of type line alone.
  searchItems: page => getAllItems(page, { roleCode: userTypes.PRD_OPERATOR, type: [itemTypes.line] }),
  list: {
    name: 'prd-requests',
    // Reads the role of the route on each call rather than once at import, so the search follows
    // the page that is open.
    searchItems: page => getLines(page, { roleCode: getCurrentRouteRole() }),
    categories: 'categoryId',
  },
}
export default kind
