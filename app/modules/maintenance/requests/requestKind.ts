import type { RequestKind } from '@/requests/kinds'
import { modules, userTypes } from '@/core/constants'
import * as routeRolesUtils from '@/core/pages/routeRolesUtils'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getAllItems, getMaintenanceItems } from '@/items/ItemsService'
import { MntChatService } from '../MntChatService'
import { MntRequestsService } from '../MntRequestsService'
import { searchMalfunctionCategories } from '../searches'
import * as addMaintAssActModal from './addMaintAssActModal'
import EditReplacementsView from './EditReplacementsView.vue'
import * as manageReplacementsModal from './manageReplacementsModal'

const kind: RequestKind = {
  module: modules.maintenance,
  notices: 'MAINTENANCE',
  client: MntRequestsService,
  chat: MntChatService,
  categoryField: 'malfunctionCategory',
  participantsField: 'maintenanceAssistances',
  operator: userTypes.MNT_OPERATOR,
  helpers: [{ label: 'maintenance_assistance' }],
  itemLabel: 'item',
  searchCategories: searchMalfunctionCategories,
  searchItems: page => getAllItems(page, routeRolesUtils.isSystemAdmin() ? {} : { roleCode: userTypes.MNT_OPERATOR }),
  list: {
    name: 'mnt-requests',
    searchItems: page =>
      isSystemAdmin()
        ? getMaintenanceItems(page)
        : getAllItems(page, { roleCode: routeRolesUtils.getCurrentRouteRole() }, { shortInfo: true }),
    categories: 'malfunctionCategory',
  },
  repair: {
    getReplacements: MntRequestsService.getRequestComponents,
    editor: EditReplacementsView,
    manageReplacements: manageReplacementsModal.open,
    addAssistant: addMaintAssActModal.open,
    askSupervisorInvolvement: MntRequestsService.askSupervisorInvolvement,
  },
}
export default kind
