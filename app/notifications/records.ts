import type { Id } from '@/core/ids'
import type { Role } from '@/core/records'
import { readJson } from '@/core/readJson'
import { isRecord } from '@/core/storage'

export type NotificationId = Id<'notification'>

export interface Notification {
  id: NotificationId
  /** Such as `VORKANTA.PRODUCTION.ORDER_END`: the module and its event. */
  type: { code: string }
  /** What the event brings along; the handler of its module knows the fields. */
  info: Record<string, unknown>
  /** Those through which the notice concerns the user. */
  roles: Role[]
  read: boolean
  lastUpdateTimestamp: number
}

/** `PRODUCTION` in `VORKANTA.PRODUCTION.ORDER_END`. */
export const moduleOf = ({ type }: Notification) => type.code.split('.')[1]?.toUpperCase() ?? ''
/** `ORDER_END` in it. */
export const eventOf = ({ type }: Notification) => type.code.split('.')[2] ?? ''

/** What a feed delivers, as it comes from outside. */
export interface NotificationPayload {
  /** A notification, usually as JSON text. */
  notification_db?: unknown
  /** The newest message of a chat, as JSON text, when the notice tells of unread ones. */
  lastMessage?: unknown
}

/** Every screen that shows one reads its `info`. */
export const isNotification = (notice: unknown): notice is Notification =>
  isRecord(notice) && isRecord(notice.type) && typeof notice.type.code === 'string' && isRecord(notice.info)

export function readNotification({ notification_db: content }: NotificationPayload): Notification | undefined {
  const notice = typeof content === 'string' ? readJson(content) : content
  return isNotification(notice) ? notice : undefined
}
