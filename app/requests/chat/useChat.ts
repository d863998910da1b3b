import type { ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { ChatMessage } from '../records'
import type { RequestKind } from '../kinds'
import { onScopeDispose, shallowReactive } from 'vue'
import { serverNow } from '@/core/dates/serverTime'
import { readJson } from '@/core/readJson'
import { reported } from '@/core/server/server'
import { isRecord } from '@/core/storage'
import { outboxOf } from './outbox'

const pageSize = 20
/** Whoever has missed more pages than this starts from the newest one. */
const mostMissed = 5
/** Messages that come within this many milliseconds are marked as read together. */
const calm = 300
/** The first of a burst shows at once, the others together after this many milliseconds. */
const burst = 100

/** A message as a notice brings it; nothing when it is broken. */
function readMessage(content: unknown): ChatMessage | undefined {
  const message = typeof content === 'string' ? readJson(content) : content
  const isMessage = isRecord(message) && Boolean(message.id) && typeof message.timestamp === 'number' && isRecord(message.user)
  return isMessage ? (message as unknown as ChatMessage) : undefined
}

const inOrder = (one: ChatMessage, other: ChatMessage) => one.timestamp - other.timestamp || Number(one.id) - Number(other.id)

/** The messages of a chat as far as they are loaded, from the newest backwards, and what is on its way to it. */
export function useChat({ chat: service, module }: Pick<RequestKind, 'chat' | 'module'>, id: ChatId, roleCode: RoleCode | null) {
  const chat = shallowReactive({
    /** The oldest first. */
    messages: [] as ChatMessage[],
    loading: false,
    failed: false,
    hasMore: false,
  })

  function merge(found: readonly ChatMessage[]) {
    const known = new Map(chat.messages.map(message => [message.id, message]))
    for (const message of found) known.set(message.id, message)
    chat.messages = [...known.values()].sort(inOrder)
  }

  /** Brought by notices, but not shown yet. */
  let arrived: ChatMessage[] = []
  let joining: ReturnType<typeof setTimeout> | undefined
  function showArrived() {
    clearTimeout(joining)
    joining = undefined
    if (arrived.length) merge(arrived)
    arrived = []
  }

  async function loadOlder() {
    if (chat.loading) return
    showArrived()
    Object.assign(chat, { loading: true, failed: false })
    try {
      // Messages that have come since move the others on: some of the next page may be here already, none is left out.
      const pag = Math.floor(chat.messages.length / pageSize) + 1
      const {
        results,
        paginationInfo: { lastResult, numResults },
      } = await service.getMessages(id, { pag, lim: pageSize })
      merge(results)
      Object.assign(chat, { loading: false, hasMore: results.length > 0 && lastResult < numResults })
    } catch (error) {
      Object.assign(chat, { loading: false, failed: true })
      reported(error)
    }
  }

  /** Brings what was missed, and how calls have ended, back to the first message that is here already. */
  async function bringNewest() {
    const known = new Set(chat.messages.map(message => message.id))
    const found: ChatMessage[] = []
    for (let pag = 1; ; pag++) {
      const {
        results,
        paginationInfo: { lastResult, numResults },
      } = await service.getMessages(id, { pag, lim: pageSize }, { quiet: true })
      found.push(...results)
      if (results.some(message => known.has(message.id)) || !results.length || lastResult >= numResults) break
      if (pag === mostMissed) {
        // Messages with a gap between them would seem to follow on from each other.
        Object.assign(chat, { messages: [], hasMore: true })
        break
      }
    }
    merge(found)
  }

  /** Not even the newest page is here. */
  const isLost = () => chat.failed && !chat.messages.length
  let refreshing: Promise<void> | undefined
  let isOutdated = false
  /** However often it is asked for meanwhile, there is one more load afterwards. */
  function refresh(): Promise<void> {
    if (isLost()) return loadOlder()
    isOutdated = refreshing !== undefined
    // The newest page has to be there to tell where the missed ones end.
    return (refreshing ??= firstLoad
      .then(() => (isLost() ? undefined : bringNewest()))
      .catch(reported)
      .finally(() => {
        refreshing = undefined
        if (isOutdated) void refresh()
      }))
  }

  const outbox = outboxOf({ chat: service, module }, id)
  outbox.onSent((message, isLate) => (isLate ? refresh() : merge([message])))

  let marking: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => {
    clearTimeout(marking)
    clearTimeout(joining)
  })

  const firstLoad = loadOlder()
  void firstLoad.then(outbox.deliverAll)

  /** Adds a message that a notice has brought. */
  function receive(content: unknown) {
    const message = readMessage(content)
    if (!message) return void refresh()
    arrived.push(message)
    if (joining === undefined) {
      showArrived()
      joining = setTimeout(showArrived, burst)
    }
    clearTimeout(marking)
    // By asking for the newest one, which marks them all.
    marking = setTimeout(() => void service.getMessage(message.id, { quiet: true }).catch(reported), calm)
  }

  /** In a chat without messages, any that the server has later is newer. */
  const newestTime = () => chat.messages.at(-1)?.timestamp ?? (chat.loading || chat.failed ? serverNow().getTime() : 0)
  const send = (content: string) => outbox.send({ content, roleCode, after: newestTime() })

  return { chat, outbox, loadOlder, refresh, receive, send }
}
