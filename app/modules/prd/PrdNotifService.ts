import type { NoticeHandler } from '@/notifications/handlers'
import { h } from 'vue'
import { modules } from '@/core/constants'
import { eventOf, isShown, isUnread, openRequest, requestSigns, unreadIcon } from '@/requests/notices/requestNotices'
import RequestNotice from '@/requests/notices/RequestNotice.vue'

/** The notices of production, and of its orders. */
const PrdNotifService: NoticeHandler = {
  showAlert: notice => isUnread(notice) ? !isShown(modules.prd, 'request', notice.info.requestId) : eventOf(notice) in requestSigns,
  action: notice => isUnread(notice) || eventOf(notice) in requestSigns ? openRequest(modules.prd, notice) : undefined,
  icon: notice => isUnread(notice) ? unreadIcon : requestSigns[eventOf(notice)]?.icon,
  message: ({ notice }) => isUnread(notice) || eventOf(notice) in requestSigns ? h(RequestNotice, { notice, text: requestSigns[eventOf(notice)]?.text ?? '' }) : null,
}
export default PrdNotifService
