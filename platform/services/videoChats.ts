import type { VideoChatStatus } from '../../app/calls/records.ts'
import { videoChatView } from '../requests/chatViews.ts'
import type { MessageRecord } from '../records.ts'
import { refuseAsMissing } from '../core/refusal.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import { mayRead, requireRight, userOf } from '../core/rights.ts'
import { moduleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'

/** For each step that a program reports: the new status of the call, and the notice to the called user. */
const reports: Record<string, { status: VideoChatStatus; notice?: string }> = {
  answer: { status: 'IN_PROGRESS' },
  rejection: { status: 'REJECTED' },
  drop: { status: 'DROPPED', notice: 'MISSED_VIDEO_CALL' },
  unavailability: { status: 'MISSED', notice: 'MISSED_VIDEO_CALL' },
  busy: { status: 'MISSED', notice: 'BUSY_ON_ANOTHER_VIDEO_CALL' },
  end: { status: 'CONCLUDED' },
  anomaly: { status: 'INTERRUPTED' },
}

const services = [
  { module: 'MAINTENANCE', service: 'vorkanta-maintenance', roles: 'MNT' },
  { module: 'PRODUCTION', service: 'vorkanta-request', roles: 'PRD' },
] as const

const longestRinging = 2 * 60_000

/** The log of video calls about requests. Each call is a message in the request's chat. */
export const videoChats: Service = ({ at, records, publish, isPresent, onTimePassed }) => {
  const { chats, groups, messages, requests, users } = records
  const people = requestPeople(records, publish)

  const view = (message: MessageRecord) => videoChatView(users, message)

  const isOpen = ({ videoChat }: MessageRecord) => videoChat?.status === 'PENDING' || videoChat?.status === 'IN_PROGRESS'

  function settle(message: MessageRecord, status: VideoChatStatus) {
    Object.assign(message.videoChat!, { status, endTimestamp: status === 'IN_PROGRESS' ? null : Date.now() })
  }

  for (const { module, service, roles } of services) {
    const { post, put } = at(service)

    post('videoChats', ({ caller, body }) => {
      const chat = chats.get(body.text('chatId'))
      if (chat.module !== module) refuseAsMissing()
      requireRight(mayRead(caller, groups.get(chat.groupId)))
      const { id: recipientId } = userOf(records, body.text('userId')) ?? refuseAsMissing()
      return view(
        messages.add({ chatId: chat.id, userId: caller.user.id, videoChat: { recipientId, status: 'PENDING', endTimestamp: null } }),
      )
    })

    const tell = (message: MessageRecord, notice: string) => {
      const request = requests.get(chats.get(message.chatId).requestId)
      const called = users.get(message.videoChat!.recipientId)
      const role = people.involvement(request, called)
      publish(called.vrkId, {
        ...people.noticeOf(request, notice, users.get(message.userId)),
        roles: role ? [role] : called.roles.filter(role => moduleOf(role) === roles),
      })
    }

    for (const [step, { status, notice }] of Object.entries(reports)) {
      put(`videoChats/:id/${step}`, ({ caller, params }) => {
        const message = messages.get(params.id)
        if (!message.videoChat || chats.get(message.chatId).module !== module) return refuseAsMissing()
        requireRight([message.userId, message.videoChat.recipientId].includes(caller.user.id))
        // Both sides report the end of a call; only the first report counts.
        if (isOpen(message) && message.videoChat.status !== status) {
          settle(message, status)
          if (notice) tell(message, notice)
        }
        return view(message)
      })
    }
  }

  /** Whether a call was interrupted without a report: it rings for too long, or both users are disconnected. */
  function isForgotten({ timestamp, userId, videoChat }: MessageRecord) {
    if (videoChat!.status === 'PENDING') return Date.now() - timestamp > longestRinging
    return ![userId, videoChat!.recipientId].some(id => isPresent(users.get(id).vrkId))
  }
  onTimePassed(() =>
    messages
      .where(isOpen)
      .filter(isForgotten)
      .forEach(message => settle(message, 'INTERRUPTED')),
  )
}
