import type { RequestKind } from '../kinds'
import type { Request } from '../records'
import { shallowRef, watch } from 'vue'
import { onNotification } from '@/notifications/NotificationService'
import { eventOn } from '../requestEvents'

/** Counts messages that arrive while the chat isn't visible. */
export function useUnreadCount(kind: RequestKind, request: () => Request | undefined, isChatShown: () => boolean) {
  const unread = shallowRef(0)
  onNotification(
    notice => {
      const shown = request()
      if (shown && !isChatShown() && eventOn(notice, kind, shown) === 'UNREAD_MESSAGES') unread.value++
    },
    // It only tells what is new since the page was opened.
    () => {},
  )
  watch(isChatShown, () => (unread.value = 0))
  return unread
}
