import type { ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { ChatMessage } from '../records'
import type { RequestKind } from '../kinds'
import { computed, onScopeDispose, watch } from 'vue'
import { serverNow } from '@/core/dates/serverTime'
import { useList } from '@/core/list/useList'
import { ignored } from '@/core/log'
import { readJson } from '@/core/readJson'
import { whileShown } from '@/core/server/upToDate'
import { isRecord } from '@/core/storage'
import { refreshNotificationNumber } from '@/notifications/NotificationService'
import { outboxOf } from './outbox'

/** Messages that arrive within this time (in milliseconds) are marked as read together. */
const markingDelay = 300
/** Throttling in milliseconds: the first new message is shown at once, further ones together. */
const throttle = 100

/** Validates a message from a notice; undefined if it is invalid. */
function readMessage(content: unknown): ChatMessage | undefined {
  const message = typeof content === 'string' ? readJson(content) : content
  const isMessage = isRecord(message) && Boolean(message.id) && typeof message.timestamp === 'number' && isRecord(message.user)
  return isMessage ? (message as unknown as ChatMessage) : undefined
}

const inOrder = (one: ChatMessage, other: ChatMessage) => one.timestamp - other.timestamp || Number(one.id) - Number(other.id)

/** Messages of a chat, loaded in pages from the newest to the oldest, and the outbox. */
export function useChat({ chat: service, module }: Pick<RequestKind, 'chat' | 'module'>, id: ChatId, roleCode: RoleCode | null) {
  const list = useList({ ask: page => service.getMessages(id, page), rowsPerPage: 20, growsBy: message => message.id })
  /** Sorted from oldest to newest. */
  const messages = computed(() => [...(list.rows ?? [])].sort(inOrder))

  function add(found: readonly ChatMessage[]) {
    // If nothing is loaded yet, loads a page, to have no gap.
    if (!list.rows) return list.refresh()
    const added = new Set(found.map(message => message.id))
    list.rows = [...found, ...list.rows.filter(message => !added.has(message.id))]
  }

  /** Messages from notices that aren't shown yet. */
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

  /** Adds a message from a notice. */
  function receive(content: unknown) {
    const message = readMessage(content)
    if (!message) return list.refresh()
    arrived.push(message)
    if (joining === undefined) {
      showArrived()
      joining = setTimeout(showArrived, throttle)
    }
    markAsRead(message)
  }

  /** Requesting the newest message marks all of them as read, so the bell counts anew. */
  function markAsRead({ id }: ChatMessage) {
    clearTimeout(marking)
    marking = setTimeout(() => void service.getMessage(id).then(refreshNotificationNumber).catch(ignored), markingDelay)
  }

  /** Notices were missed, so the messages that the list brings aren't marked as read yet. */
  let isUnmarked = false
  function catchUp() {
    isUnmarked = true
    list.refresh()
  }
  watch(
    () => list.rows,
    (_, before) => {
      const newest = messages.value.at(-1)
      if (!isUnmarked || !newest) return
      markAsRead(newest)
      // The first answer may have been sent before the missed ones, and is followed by another.
      isUnmarked = before === undefined
    },
  )

  const outbox = outboxOf({ chat: service, module }, id)
  outbox.onSent((message, isLate) => {
    add([message])
    if (isLate) list.refresh()
  })
  void outbox.deliverAll()
  whileShown({
    refresh() {
      catchUp()
      void outbox.deliverAll()
    },
  })

  /** Timestamp of the newest message; the current time if none are loaded yet. */
  const newestTime = () => (list.rows ? (messages.value.at(-1)?.timestamp ?? 0) : serverNow().getTime())
  const send = (content: string) => outbox.send({ content, roleCode, after: newestTime() })

  return { list, messages, outbox, receive, catchUp, send }
}
