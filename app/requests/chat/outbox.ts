import type { ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { UserVrkId } from '@/core/ids'
import type { RequestKind } from '../kinds'
import type { ChatMessage } from '../records'
import { shallowReactive } from 'vue'
import { isRefusal, ServerError } from '@/core/server/server'
import { isYou } from '@/core/session/authUserUtils'
import { getUser as getProfile } from '@/core/session/vrkAuthenticationService'
import { isRecord, readStored, removeStored, storedNames, writeStored } from '@/core/storage'
import { deviceUtil } from '@/device/device'

/** A message that isn't confirmed by the server yet. */
export interface Outgoing {
  key: number
  content: string
  state: 'sending' | 'waiting' | 'refused'
  /** Error message of the server. */
  reason?: string
  /** The author's role. */
  roleCode: RoleCode | null
  /** Timestamp of the newest message when this one was written. */
  after: number
  /** A response was lost, so the server may already have the message. */
  isUncertain: boolean
}

interface Stored {
  user: UserVrkId
  draft: string
  unsent: Pick<Outgoing, 'content' | 'roleCode' | 'after' | 'isUncertain'>[]
}
const isStored = (value: unknown): value is Stored =>
  isRecord(value)
  && typeof value.draft === 'string'
  && value.user === getProfile()?.vrkId
  && Array.isArray(value.unsent)
  && value.unsent.every(entry => isRecord(entry) && typeof entry.content === 'string' && typeof entry.after === 'number')

/** On a phone, the session storage is lost when the system closes the app. */
const store = () => (deviceUtil.isDevice ? localStorage : sessionStorage)
const nameOf = (module: string, id: ChatId | '') => `chat-${module}:${id}`

type Kind = Pick<RequestKind, 'chat' | 'module'>

/** `isLate`: sent after an interruption, so messages of others may be missing before it. */
type Show = (message: ChatMessage, isLate: boolean) => void

const retryAfter = 5000
const pageSize = 20
/** A 401 isn't final, since the user can sign in again. */
const isUnreachable = (error: ServerError) => !isRefusal(error) || error.status === 401

/** Stores the draft and unsent messages of a chat, and sends them in order. They survive interruptions and page reloads. */
function createOutbox(name: string, chat: RequestKind['chat'], id: ChatId) {
  const stored = readStored(store(), name, isStored)
  let latest = 0
  const entry = ({ content, roleCode, after, isUncertain }: Stored['unsent'][number]): Outgoing =>
    shallowReactive({ key: ++latest, content, roleCode, after, isUncertain, state: 'waiting' })

  const box = shallowReactive({ draft: stored?.draft ?? '', unsent: (stored?.unsent ?? []).map(entry) })
  let isDelivering = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let show: Show = () => {}

  function keep() {
    const { draft, unsent } = box
    if (draft || unsent.length) writeStored(store(), name, { user: getProfile()?.vrkId, draft, unsent })
    else removeStored(store(), name)
  }
  function settle(done: Outgoing) {
    box.unsent = box.unsent.filter(other => other !== done)
    keep()
  }

  /** Searches the server for a message whose response was lost. */
  async function findSent({ content, after }: Outgoing) {
    for (let pag = 1; ; pag++) {
      const { results, paginationInfo } = await chat.getMessages(id, { pag, lim: pageSize })
      const newer = results.filter(({ timestamp }) => timestamp > after)
      const found = newer.find(message => message.content === content && isYou(message.user))
      if (found || newer.length < pageSize || paginationInfo.lastResult >= paginationInfo.numResults) return found
    }
  }

  /** Sends a message. If an earlier response was lost, checks first whether the server already has it, to prevent duplicates. */
  async function deliver(next: Outgoing) {
    const isLate = next.isUncertain
    const found = isLate ? await findSent(next) : undefined
    next.isUncertain = true
    keep()
    const message = found ?? (await chat.sendMessage(id, next.content, next.roleCode))
    // Prevents that this message is later mistaken for another one with the same text.
    for (const other of box.unsent) other.after = Math.max(other.after, message.timestamp)
    show(message, isLate)
    settle(next)
  }

  async function deliverAll() {
    clearTimeout(timer)
    if (isDelivering) return
    isDelivering = true
    for (let next; (next = box.unsent.find(({ state }) => state !== 'refused'));) {
      try {
        next.state = 'sending'
        await deliver(next)
      } catch (error) {
        if (!(error instanceof ServerError)) {
          isDelivering = false
          throw error
        }
        if (isUnreachable(error)) {
          next.state = 'waiting'
          timer = setTimeout(() => void deliverAll(), retryAfter)
          break
        }
        Object.assign(next, { state: 'refused', reason: error.body?.message, isUncertain: false })
      }
    }
    isDelivering = false
  }

  return {
    box,
    deliverAll,
    /** Sets the callback for sent messages; only the last one is called. */
    onSent(own: Show) {
      show = own
    },
    write(text: string) {
      box.draft = text
      keep()
    },
    send(message: Pick<Outgoing, 'content' | 'roleCode' | 'after'>) {
      box.unsent = [...box.unsent, entry({ ...message, isUncertain: false })]
      keep()
      return deliverAll()
    },
    retry(refused: Outgoing) {
      refused.state = 'waiting'
      return deliverAll()
    },
    drop: settle,
  }
}
export type Outbox = ReturnType<typeof createOutbox>

const outboxes = new Map<string, Outbox>()

/** The outbox of a chat. It continues to send when the chat is closed. */
export function outboxOf({ module, chat }: Kind, id: ChatId): Outbox {
  const name = nameOf(module, id)
  const outbox = outboxes.get(name) ?? createOutbox(name, chat, id)
  outboxes.set(name, outbox)
  return outbox
}

/** Chats of a module with a stored draft or unsent messages. */
export const chatsWithUnsent = (module: string) =>
  storedNames(store(), nameOf(module, '')).map(name => name.slice(nameOf(module, '').length) as ChatId)
