import type { VideoChat } from '../../app/calls/records.ts'
import type { Collection } from '../core/collection.ts'
import type { MessageRecord, Sent, UserRecord } from '../records.ts'

/** The video call that a chat message stands for. */
export function videoChatView(users: Collection<UserRecord>, { id, videoChat }: MessageRecord): Sent<VideoChat> {
  const { recipientId, status, endTimestamp } = videoChat!
  const { firstName, surname } = users.get(recipientId)
  return { id, recipient: { firstName, surname }, status, endTimestamp }
}
