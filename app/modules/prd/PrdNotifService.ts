import type { NoticeHandler } from '@/notifications/handlers'
import type { Notification } from '@/notifications/records'
import { h } from 'vue'
import { eventOf } from '@/notifications/records'
import RequestNotice from '@/requests/notices/RequestNotice.vue'
import { noticeKinds } from './notices'
import ProductionNotice from './ProductionNotice.vue'

const kindOf = (notice: Notification) => {
  const event = eventOf(notice)
  return Object.hasOwn(noticeKinds, event) ? noticeKinds[event] : undefined
}

/** Notices of the production module, including those of production orders. */
const PrdNotifService: NoticeHandler = {
  showAlert(notice) {
    const kind = kindOf(notice)
    return kind !== undefined && !kind.isKnown?.(notice.info)
  },
  action: notice => kindOf(notice)?.open?.(notice),
  icon: notice => kindOf(notice)?.icon,
  message({ notice }: { notice: Notification }) {
    const kind = kindOf(notice)
    if (!kind) return null
    const { text, detail } = kind
    return detail ? h(ProductionNotice, { info: notice.info, text, detail }) : h(RequestNotice, { notice, text, itemIcon: 'fa-road' })
  },
}
export default PrdNotifService
