import { getOffers } from '@/core/pages/SideMenuService'
import { ready } from '@/core/session/vrkAuthenticationService'
import { chatsWithUnsent, outboxOf } from './outbox'

/** Sends messages that were unsent when the phone closed the app. */
export async function sendUnsentMessages() {
  await ready
  for (const { route, offer } of getOffers('requests')) {
    const chats = chatsWithUnsent(route!)
    if (!chats.length) continue
    const { default: kind } = await offer()
    for (const id of chats) void outboxOf(kind, id).deliverAll()
  }
}
