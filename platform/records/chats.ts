import type { VideoChatStatus } from '../../app/calls/records.ts'
import type { RoleCode } from '../../app/core/constants.ts'

/** The chat of a request. */
export interface ChatRecord {
  id: number
  groupId: number
  /** Which of the two services keeps it, and whose notices tell of it. */
  module: 'MAINTENANCE' | 'PRODUCTION'
  requestId: number
  itemId: number
}

/** What somebody has written, or a call that he has made. */
export interface MessageRecord {
  id: number
  chatId: number
  userId: number
  timestamp: number
  /** The role in which he writes; none with a call. */
  roleCode: RoleCode | null
  content: string
  videoChat: { recipientId: number, status: VideoChatStatus, endTimestamp: number | null } | null
}
