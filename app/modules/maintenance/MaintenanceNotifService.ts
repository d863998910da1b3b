/*
 * Handles the notices of the maintenance module: whether they alert, which icon and text they
 * have, and what a click opens. Everything rests on `isKnown`; an event that is neither an unread
 * message nor listed in `signs` gives no alert, no message and no action. Notices about an
 * activity open its page first, all others go straight to the request.
 */
import type { NoticeHandler } from '@/notifications/handlers'
import { h } from 'vue'
import { modules } from '@/core/constants'
import { eventOf, type Notification } from '@/notifications/records'
import { isShown, isUnread, openRequest, requestSigns, unreadIcon } from '@/requests/notices/requestNotices'
import RequestNotice from '@/requests/notices/RequestNotice.vue'
import { openAsRole } from '@/users/openAsRole'

/**
 * The entries below the spread win over shared ones of the same key. Adding an event here is
 * enough to make it known.
 */
const signs: typeof requestSigns = {
  ...requestSigns,
  REQUEST_JOIN: { icon: 'fa-sign-in', text: 'user_join_request' },
  REQUEST_INVITATION: { icon: 'fa-black-tie', text: 'user_support_required' },
  REQUEST_INVOLVEMENT: { icon: 'fa-plus-circle', text: 'request_involvement' },
  ACTIVITY_PLANNING: { icon: 'fa-calendar-plus-o', text: 'activity_planning' },
  ACTIVITY_RESCHEDULING: { icon: 'fa-calendar-plus-o', text: 'activity_rescheduling' },
}
/**
 * Unread messages are tested apart because they take their icon from `unreadIcon` and need no
 * entry in `signs`.
 */
const isKnown = (notice: Notification) => isUnread(notice) || eventOf(notice) in signs

const isLookedAt = ({ info }: Notification) =>
  isShown(modules.maintenance, 'request', info.requestId) || isShown(modules.maintenance, 'activity', info.activityId)

async function openActivity(notice: Notification) {
  const query = isUnread(notice) ? { tab: 'REPORT', detailsTab: 'CHAT' } : {}
  const target = { params: { id: notice.info.activityId as string }, query }
  // Without a role nothing more is opened. Otherwise the request gets only the role chosen here,
  // so that it opens in the same one.
  const role = await openAsRole(modules.maintenance, 'activity', target, notice.roles, true)
  // Operators have no page for activities, only for their requests.
  if (role) await openRequest(modules.maintenance, { ...notice, roles: [role] })
}

const MaintenanceNotifService: NoticeHandler = {
  // Unread messages are kept quiet while their request or activity is on screen; other known
  // events alert regardless.
  showAlert: notice => isKnown(notice) && !(isUnread(notice) && isLookedAt(notice)),
  action(notice) {
    if (!isKnown(notice)) return undefined
    // A notice may have both ids; with activity 12 and request 7, the activity is tried first.
    return notice.info.activityId ? openActivity(notice) : openRequest(modules.maintenance, notice)
  },
  icon: notice => (isUnread(notice) ? unreadIcon : signs[eventOf(notice)]?.icon),
  message: ({ notice }: { notice: Notification }) =>
    isKnown(notice)
      ? h(RequestNotice, { notice, text: signs[eventOf(notice)]?.text ?? '', withRole: eventOf(notice) === 'REQUEST_INVITATION' })
      : null,
}
export default MaintenanceNotifService
