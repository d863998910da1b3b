import type { ItemId, UserVrkId } from '@/core/ids'
import type { RoleCode } from '@/core/constants'
import type { Replacement, Request, RequestId } from '@/requests/records'
import type { PlannedActivity } from './records'
import { modules, userTypes } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, post, putFor, postFor } from '@/core/server/server'
import { requestsOf } from '@/requests/clients'

const path = (rest: string) => getModuleResourcePath(modules.maintenance, `requests/${rest}`)

const invite = (roleCode: RoleCode) => (id: RequestId) => post(path(':id/invitation'), undefined, { id, roleCode })

/** What is open on an item; the list of requests is missing when there are none. */
export interface ItemMaintenanceRecap {
  unplanned: { requests?: Request[], more: boolean }
  planned: { activities: PlannedActivity[], more: boolean }
}

export const MntRequestsService = {
  ...requestsOf(modules.maintenance),
  /** In the role named, of which he may hold several. */
  userJoin: (id: RequestId, roleCode?: RoleCode | null) => post(path(':id/join'), { roleCode }, { id }),
  askManagerInvolvement: invite(userTypes.MNT_MANAGER),
  askSupervisorInvolvement: invite(userTypes.MNT_SUPERVISOR),
  addMaintenanceAssistance: (id: RequestId, body: { userId: UserVrkId }) => postFor<Request>(path(':id/involvement'), body, { id }),
  getRequestComponents: (id: RequestId) => get<{ replacements: Replacement[] }>(path(':id/replacements'), { id }),
  saveComponents: (id: RequestId, body: { replacements: Replacement[] }) => putFor<Request>(path(':id/replacements'), body, { id }),
  itemRecap: (id: ItemId, max: number) => get<ItemMaintenanceRecap>(path('recap/:id'), { id, max }),
}
