import type { RequestKind } from '../kinds'
import type { Request } from '../records'
import { shallowRef, watch } from 'vue'
import { onNotification } from '@/notifications/NotificationService'
import { eventOn } from '../concerns'

/** Counts the messages about a request that come while its chat isn't shown. */
export function useUnreadCount(kind: RequestKind, request: () => Request | undefined, isChatShown: () => boolean) {
  const unread = shallowRef(0)
  onNotification(notice => {
    const shown = request()
    if (shown && !isChatShown() && eventOn(notice, kind, shown) === 'UNREAD_MESSAGES') unread.value++
  })
  // However one gets there, by a button or by a notice.
  watch(isChatShown, () => (unread.value = 0))
  return unread
}
