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

/** A message on its way. */
export interface Outgoing {
  key: number
  content: string
  state: 'sending' | 'waiting' | 'refused'
  /** Why the server doesn't take it. */
  reason?: string
  /** In which its user has written it. */
  roleCode: RoleCode | null
  /** Timestamp of the newest message that was known when it was written. */
  after: number
  /** No answer came: the server may have it already. */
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

/** A phone ends the app when it likes, and the session's storage with it. */
const store = () => (deviceUtil.isDevice ? localStorage : sessionStorage)
const nameOf = (module: string, id: ChatId | '') => `chat-${module}:${id}`

type Kind = Pick<RequestKind, 'chat' | 'module'>

/** After an outage a message is late, and others may be missing before it. */
type Show = (message: ChatMessage, isLate: boolean) => void

const retryAfter = 5000
const pageSize = 20
/** Until the user has signed in again, a 401 is no refusal either. */
const isUnreachable = (error: ServerError) => !isRefusal(error) || error.status === 401

/** Keeps what somebody writes until the server has it, in its order, over outages and a reload of the page. */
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

  /** The server's copy of a message to which no answer came. */
  async function findSent({ content, after }: Outgoing) {
    for (let pag = 1; ; pag++) {
      const { results, paginationInfo } = await chat.getMessages(id, { pag, lim: pageSize })
      const newer = results.filter(({ timestamp }) => timestamp > after)
      const found = newer.find(message => message.content === content && isYou(message.user))
      if (found || newer.length < pageSize || paginationInfo.lastResult >= paginationInfo.numResults) return found
    }
  }

  /** Looks first whether the server has a message to which no answer came, so that nobody reads it twice. */
  async function deliver(next: Outgoing) {
    const isLate = next.isUncertain
    const found = isLate ? await findSent(next) : undefined
    next.isUncertain = true
    keep()
    const message = found ?? (await chat.sendMessage(id, next.content, next.roleCode))
    // The same words may follow once more.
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
    /** Tells the screen that shows the chat now what the server has taken. */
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

/** One for each chat: it goes on sending when its screen is left. */
export function outboxOf({ module, chat }: Kind, id: ChatId): Outbox {
  const name = nameOf(module, id)
  const outbox = outboxes.get(name) ?? createOutbox(name, chat, id)
  outboxes.set(name, outbox)
  return outbox
}

/** Those of a module in which somebody has written what the server doesn't have. */
export const chatsWithUnsent = (module: string) =>
  storedNames(store(), nameOf(module, '')).map(name => name.slice(nameOf(module, '').length) as ChatId)
