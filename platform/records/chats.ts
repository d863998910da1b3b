import type { VideoChatStatus } from '../../app/calls/records.ts'
import type { RoleCode } from '../../app/core/constants.ts'

/** The chat of a request. */
export interface ChatRecord {
  id: number
  groupId: number
  /** The module whose service has the chat and whose notices are sent about it. */
  module: 'MAINTENANCE' | 'PRODUCTION'
  requestId: number
  itemId: number
}

/** A message of a chat, or a video call. */
export interface MessageRecord {
  id: number
  chatId: number
  userId: number
  timestamp: number
  /** The author's role; null for a call. */
  roleCode: RoleCode | null
  content: string
  videoChat: { recipientId: number; status: VideoChatStatus; endTimestamp: number | null } | null
}
