import type { NoticeHandler } from '@/notifications/handlers'
import { open } from '@/core/dialogs/genericTextModal'
import { t } from '@/core/texts/translationsService'
import { eventOf, type Notification } from '@/notifications/records'
import AppletNotice from './AppletNotice.vue'

const isKnown = (notice: Notification) => eventOf(notice) === 'TEL_TRIGGER_ACTIVATION'
const textIn = (value: unknown) => (typeof value === 'string' ? value : '')

const RctNotifService: NoticeHandler = {
  showAlert: isKnown,
  action: notice =>
    isKnown(notice)
      ? open({
          title: t('rct_notification'),
          content: textIn(notice.info.content),
          isText: true,
          wellText: textIn(notice.info.appletName),
          wellIcon: 'fa-rocket',
          size: 'md',
        })
      : undefined,
  icon: notice => (isKnown(notice) ? 'fa-rocket' : undefined),
  message: AppletNotice,
}
export default RctNotifService
