import type { ChatMessage, ChatMessageId } from '../records'
import { shallowReactive } from 'vue'
import { ServerError } from '@/core/server/server'
import { isRecord, readStored, removeStored, writeStored } from '@/core/storage'

/** A message on its way. */
export interface Outgoing {
  key: number
  content: string
  state: 'sending' | 'waiting' | 'refused'
  /** Why the server doesn't take it. */
  reason?: string
  /** Own messages of the same words that were there before it. */
  earlier: ChatMessageId[]
  /** No answer came: the server may have it already. */
  isUncertain: boolean
}

interface Stored {
  draft: string
  unsent: Pick<Outgoing, 'content' | 'earlier' | 'isUncertain'>[]
}
const isStored = (value: unknown): value is Stored =>
  isRecord(value)
  && typeof value.draft === 'string'
  && Array.isArray(value.unsent)
  && value.unsent.every(entry => isRecord(entry) && typeof entry.content === 'string' && Array.isArray(entry.earlier))

interface Post {
  send: (content: string) => Promise<ChatMessage>
  /** Own messages of these words that the server has. */
  findSent: (content: string) => Promise<ChatMessage[]>
  /** The server has it now. */
  sent: (message: ChatMessage) => void
}

const retryAfter = 5000
const isUnreachable = ({ status }: ServerError) => status < 0 || status >= 500

/** Keeps what somebody writes until the server has it, in its order, over outages and a reload of the page. */
function createOutbox(name: string, firstPost: Post) {
  let post = firstPost
  const stored = readStored(sessionStorage, name, isStored)
  let latest = 0
  const entry = ({ content, earlier, isUncertain }: Stored['unsent'][number]): Outgoing =>
    shallowReactive({ key: ++latest, content, earlier, isUncertain, state: 'waiting' })

  const box = shallowReactive({ draft: stored?.draft ?? '', unsent: (stored?.unsent ?? []).map(entry) })
  let isDelivering = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function keep() {
    const { draft, unsent } = box
    if (draft || unsent.length) writeStored(sessionStorage, name, { draft, unsent })
    else removeStored(sessionStorage, name)
  }
  function settle(done: Outgoing) {
    box.unsent = box.unsent.filter(other => other !== done)
    keep()
  }

  /** Asks first whether the server has a message to which no answer came, so that nobody reads it twice. */
  async function deliver(next: Outgoing) {
    const found = next.isUncertain ? (await post.findSent(next.content)).find(({ id }) => !next.earlier.includes(id)) : undefined
    next.isUncertain = true
    keep()
    post.sent(found ?? (await post.send(next.content)))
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
    /** Hands the outbox to the screen that shows the chat now. */
    use(own: Post) {
      post = own
    },
    write(text: string) {
      box.draft = text
      keep()
    },
    send(content: string, earlier: ChatMessageId[]) {
      box.unsent = [...box.unsent, entry({ content, earlier, isUncertain: false })]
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
export function outboxOf(name: string, post: Post): Outbox {
  const outbox = outboxes.get(name) ?? createOutbox(name, post)
  outbox.use(post)
  outboxes.set(name, outbox)
  return outbox
}
