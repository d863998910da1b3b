import type { PageQuery } from '@/core/server/server'
import type { ChatMessage } from '../records'
import { shallowReactive } from 'vue'
import { serverNow } from '@/core/dates/serverTime'
import { isRefusal, ServerError } from '@/core/server/server'
import { isYou } from '@/core/session/authUserUtils'
import { isRecord, readStored, removeStored, writeStored } from '@/core/storage'

/** A message on its way. */
export interface Outgoing {
  key: number
  content: string
  state: 'sending' | 'waiting' | 'refused'
  /** Why the server doesn't take it. */
  reason?: string
  /**
   * Set as soon as it is sent: from then on the server may have it, as a message newer than this time. That is the time of the
   * newest message known before.
   */
  after?: number
}

interface Stored {
  draft: string
  unsent: Pick<Outgoing, 'content' | 'after'>[]
}
const isStored = (value: unknown): value is Stored =>
  isRecord(value)
  && typeof value.draft === 'string'
  && Array.isArray(value.unsent)
  && value.unsent.every(entry => isRecord(entry) && typeof entry.content === 'string')

interface Post {
  /** The newest come first. */
  getMessages: (page: PageQuery) => Promise<{ results: ChatMessage[] }>
  sendMessage: (content: string) => Promise<ChatMessage>
  /** Time of the newest message in the chat; undefined until the chat is loaded. */
  newest: () => number | undefined
  /** The server has it now. */
  sent: (message: ChatMessage) => void
}

const retryAfter = 5000

/** Keeps what somebody writes until the server has it, in its order, over outages and a reload of the page. */
function createOutbox(name: string, firstPost: Post) {
  let post = firstPost
  const stored = readStored(sessionStorage, name, isStored)
  let latest = 0
  const entry = ({ content, after }: Stored['unsent'][number]): Outgoing =>
    shallowReactive({ key: ++latest, content, after, state: 'waiting' })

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

  /** The message, if the server has it although its answer was lost. */
  async function findSent({ content, after }: Outgoing) {
    if (after === undefined) return undefined
    for (let pag = 1; ; pag++) {
      const { results } = await post.getMessages({ pag, lim: 20 })
      const since = results.filter(message => message.timestamp > after)
      const found = since.findLast(message => message.content === content && isYou(message.user))
      if (found || !since.length || since.length < results.length) return found
    }
  }

  async function deliver(next: Outgoing) {
    const found = await findSent(next)
    next.after ??= post.newest() ?? serverNow().getTime()
    keep()
    post.sent(found ?? (await post.sendMessage(next.content)))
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
        if (!isRefusal(error)) {
          next.state = 'waiting'
          timer = setTimeout(() => void deliverAll(), retryAfter)
          break
        }
        Object.assign(next, { state: 'refused', reason: error.body?.message, after: undefined })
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
    send(content: string) {
      box.unsent = [...box.unsent, entry({ content })]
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
