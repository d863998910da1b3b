import type { ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { ChatMessage } from '../records'
import type { RequestKind } from '../kinds'
import { computed, onScopeDispose } from 'vue'
import { serverNow } from '@/core/dates/serverTime'
import { useList } from '@/core/list/useList'
import { ignored } from '@/core/log'
import { readJson } from '@/core/readJson'
import { whileShown } from '@/core/server/upToDate'
import { isRecord } from '@/core/storage'
import { outboxOf } from './outbox'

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
  const list = useList({ ask: page => service.getMessages(id, page), rowsPerPage: 20, growsBy: message => message.id })
  /** The oldest first. */
  const messages = computed(() => [...(list.rows ?? [])].sort(inOrder))

  function add(found: readonly ChatMessage[]) {
    // Where nothing is loaded yet, one page without a gap is asked for.
    if (!list.rows) return list.refresh()
    const added = new Set(found.map(message => message.id))
    list.rows = [...found, ...list.rows.filter(message => !added.has(message.id))]
  }

  /** Brought by notices, but not shown yet. */
  let arrived: ChatMessage[] = []
  let joining: ReturnType<typeof setTimeout> | undefined
  function showArrived() {
    joining = undefined
    if (arrived.length) add(arrived)
    arrived = []
  }
  let marking: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => {
    clearTimeout(marking)
    clearTimeout(joining)
  })

  /** Adds a message that a notice has brought. */
  function receive(content: unknown) {
    const message = readMessage(content)
    if (!message) return list.refresh()
    arrived.push(message)
    if (joining === undefined) {
      showArrived()
      joining = setTimeout(showArrived, burst)
    }
    clearTimeout(marking)
    // By asking for the newest one, which marks them all.
    marking = setTimeout(() => void service.getMessage(message.id).catch(ignored), calm)
  }

  const outbox = outboxOf({ chat: service, module }, id)
  outbox.onSent((message, isLate) => {
    add([message])
    if (isLate) list.refresh()
  })
  void outbox.deliverAll()
  whileShown({ refresh: () => void outbox.deliverAll() })

  /** In a chat without messages, any that the server has later is newer. */
  const newestTime = () => (list.rows ? (messages.value.at(-1)?.timestamp ?? 0) : serverNow().getTime())
  const send = (content: string) => outbox.send({ content, roleCode, after: newestTime() })

  return { list, messages, outbox, receive, send }
}
