import type { RequestId } from '../records'
import type { CallModule } from '@/calls/records'
import { currentPage } from '@/core/pages/routeRolesUtils'
import { shownRoute } from '@/core/pages/openPage'
import { modules, userTypes } from '@/core/constants'
import { eventOf, type Notification } from '@/notifications/records'
import { openAsRole } from '@/users/openAsRole'

interface NoticeSign {
  icon: string
  text: string
}

/** Icons and texts for notices about requests, shared by all modules. */
export const requestSigns: Record<string, NoticeSign> = {
  MISSED_VIDEO_CALL: { icon: 'fa-video-camera', text: 'missed_video_call' },
  BUSY_ON_ANOTHER_VIDEO_CALL: { icon: 'fa-video-camera', text: 'busy_on_another_video_call' },
  REQUEST_OPENING: { icon: 'fa-comments', text: 'request_opening' },
  REQUEST_ACCEPTANCE: { icon: 'fa-comments', text: 'request_acceptance' },
  REQUEST_CLOSURE: { icon: 'fa-comments', text: 'request_closure' },
  REQUEST_JOIN: { icon: 'fa-sign-in', text: 'manager_join_request' },
  REQUEST_INVITATION: { icon: 'fa-black-tie', text: 'manager_support_required' },
}
export const isUnread = (notice: Notification) => eventOf(notice) === 'UNREAD_MESSAGES'
export const unreadIcon = 'fa-commenting'

/** Whether the current page shows this record. Always false for administrators, who are alerted anyway. */
export function isShown(module: CallModule, screen: string, id: unknown) {
  const page = currentPage.value
  return (
    page?.module === module
    && page.screen === screen
    && page.role !== userTypes.ADMIN
    && (typeof id === 'number' || typeof id === 'string')
    && shownRoute()?.params.id === String(id)
  )
}

/** Opens the request of a notice (its chat for new messages), independent of the role of the current page. */
export const openRequest = (module: CallModule, notice: Notification) =>
  openAsRole(
    module,
    'request',
    {
      params: { id: notice.info.requestId as RequestId },
      query: {
        ...(isUnread(notice) && { tab: 'CHAT' }),
        ...(module === modules.prc && { instanceStageId: String(notice.info.instanceStageId) }),
      },
    },
    notice.roles,
    true,
  )
