/*
 * Serves the chats of maintenance and production requests, with the same routes registered once
 * for each service. A chat leads to its request, and `requestPeople` decides from that request who
 * may read, who may write and who is notified. A new message is stored, then announced by
 * `notifyOfUnread`; fetching a single message marks the matching notice as read, which restarts
 * its count.
 */
import type { ChatMessage } from '../../app/requests/records.ts'
import { videoChatView } from '../requests/chatViews.ts'
import { pageOf } from '../core/collection.ts'
import { filled } from '../core/forms.ts'
import type { ChatRecord, MessageRecord, Sent } from '../records.ts'
import { refuse, refuseAsMissing } from '../core/refusal.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import { requireRight } from '../core/rights.ts'
import { isRoleCode } from '../organisation/roles.ts'
import type { Service } from '../server.ts'

/**
 * The keys must equal the `module` of the chats, as `chatAt` compares them; the values are the
 * services that the routes belong to.
 */
const services = { MAINTENANCE: 'vorkanta-maintenance', PRODUCTION: 'vorkanta-request' } as const

/** The chats of requests. */
export const chats: Service = ({ at, records, publish }) => {
  const { chats, messages, notices, requests, users } = records
  const people = requestPeople(records, publish)

  // The role comes from the message and not from the user, so it stays the one under which the
  // message was written.
  function view(message: MessageRecord): Sent<ChatMessage> {
    const { id, userId, timestamp, roleCode, content, videoChat } = message
    const { vrkId, firstName, surname, imageId } = users.get(userId)
    return {
      id,
      timestamp,
      content,
      type: videoChat ? 'VIDEOCHAT' : 'TEXT',
      user: { vrkId, firstName, surname, imageId, roleCode },
      videoChat: videoChat && videoChatView(users, message),
    }
  }

  /** Notifies users of unread messages, with a single notice for each request that counts them. */
  function notifyOfUnread(message: MessageRecord, chat: ChatRecord) {
    const request = requests.get(chat.requestId)
    const author = users.get(message.userId)
    for (const user of people.concerned(request)) {
      // Authors get no notice of their own messages.
      if (user === author) continue
      const notice = people.noticeOf(request, 'UNREAD_MESSAGES', author)
      const former = notices.first(({ userId, code, info }) => userId === user.id && code === notice.code && info.requestId === request.id)
      // An unread former notice with a count of 2 leads to a new one with 3 that replaces it. If
      // the former was read, or there is none, the count starts at 1.
      const unread = former && !former.read ? Number(former.info.notificationsNumber) : 0
      publish(user.vrkId, {
        ...notice,
        info: { ...notice.info, notificationsNumber: unread + 1 },
        roles: [people.involvement(request, user)!],
        lastMessage: view(message),
        replaces: former,
      })
    }
  }

  for (const [module, service] of Object.entries(services)) {
    const { get, post } = at(service)
    const chatAt = (id: string | number) => {
      const chat = chats.get(id)
      // A chat of the other module is treated as missing, although both kinds share one
      // collection.
      return chat.module === module ? chat : refuseAsMissing()
    }

    get('chats/:id/messages', ({ caller, params, query }) => {
      const { id, requestId } = chatAt(params.id)
      // Without the right to read, the list comes back empty, whereas the route for a single
      // message refuses.
      const isOpen = people.mayReadChat(requests.get(requestId), caller)
      return pageOf(
        isOpen
          ? messages.where(({ chatId }) => chatId === id).sort((one, other) => other.timestamp - one.timestamp || other.id - one.id)
          : [],
        query,
        {},
        view,
      )
    })

    post('chats/:id/messages', ({ caller, params, query, body }) => {
      const chat = chatAt(params.id)
      const request = requests.get(chat.requestId)
      const role = people.roleIn(request, caller.user)
      // Writing takes a role in the request; `mayReadChat` governs reading only.
      requireRight(role !== undefined)
      // Messages are accepted in this one status, and the test runs before anything is stored.
      if (request.currentStatus !== 'ACCEPTED') {
        refuse(400, 95, {
          en: 'The request has been closed: no more messages can be sent.',
          it: 'La richiesta è stata chiusa: non è più possibile scrivere.',
        })
      }
      const asked = query.text('roleCode')
      const message = messages.add({
        chatId: chat.id,
        userId: caller.user.id,
        roleCode: isRoleCode(asked) ? asked : role,
        content: filled(body, 'content'),
      })
      // This must follow `add`, as the notices carry a view of the stored message.
      notifyOfUnread(message, chat)
      return view(message)
    })

    // Requesting a single message marks the notice about the chat's unread messages as read.
    get('messages/:id', ({ caller, params }) => {
      const message = messages.get(params.id)
      const { requestId } = chatAt(message.chatId)
      requireRight(people.mayReadChat(requests.get(requestId), caller))
      // Runs after the check of rights and touches only the caller's notices. Once they are read,
      // `notifyOfUnread` counts from 1 again.
      for (const notice of notices) {
        if (notice.userId === caller.user.id && notice.code === `VORKANTA.${module}.UNREAD_MESSAGES` && notice.info.requestId === requestId)
          notice.read = true
      }
      return view(message)
    })
  }
}
