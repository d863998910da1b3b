/*
 * Creates two chats, one for maintenance and one for production, and a collection of messages that
 * starts empty.
 */
import { type Collection, collection } from '../collection.ts'
import type { ChatRecord, ItemRecord, MessageRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

export function createChats({ items }: { items: Collection<ItemRecord> }) {
  // Both chats take their itemId from this line through the defaults, so the main group needs at
  // least one item of type LINE.
  const line = items.first(item => item.groupId === mainGroupId && item.type === 'LINE')!
  return {
    chats: collection<ChatRecord>(95_001, () => ({ groupId: mainGroupId, module: 'MAINTENANCE', requestId: 0, itemId: line.id }), [
      { module: 'MAINTENANCE', requestId: 95_801 },
      { module: 'PRODUCTION', requestId: 95_901 },
    ]),
    messages: collection<MessageRecord>(96_001, () => ({ chatId: 0, userId: 0, timestamp: Date.now(), roleCode: null, content: '', videoChat: null })),
  }
}
