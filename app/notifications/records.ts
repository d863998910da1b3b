import type { Id } from '@/core/ids'
import type { Role } from '@/core/records'
import { readJson } from '@/core/readJson'
import { isRecord } from '@/core/storage'

export type NotificationId = Id<'notification'>

export interface Notification {
  id: NotificationId
  /** Such as `VORKANTA.PRODUCTION.ORDER_END`: the module and its event. */
  type: { code: string }
  /** Data of the event; its properties are known to the module's handler. */
  info: Record<string, unknown>
  /** The user's roles to which the notice was sent. */
  roles: Role[]
  read: boolean
  lastUpdateTimestamp: number
}

/** Such as `PRODUCTION` for `VORKANTA.PRODUCTION.ORDER_END`. */
export const moduleOf = ({ type }: Notification) => type.code.split('.')[1]?.toUpperCase() ?? ''
/** Such as `ORDER_END` for `VORKANTA.PRODUCTION.ORDER_END`. */
export const eventOf = ({ type }: Notification) => type.code.split('.')[2] ?? ''

/** Received payload, not validated yet. */
export interface NotificationPayload {
  /** A notification, usually as JSON text. */
  notification_db?: unknown
  /** For unread messages: the newest one as JSON. */
  lastMessage?: unknown
}

export const isNotification = (notice: unknown): notice is Notification =>
  isRecord(notice) && isRecord(notice.type) && typeof notice.type.code === 'string' && isRecord(notice.info)

export function readNotification({ notification_db: content }: NotificationPayload): Notification | undefined {
  const notice = typeof content === 'string' ? readJson(content) : content
  return isNotification(notice) ? notice : undefined
}
