/*
 * Runs `useChat` with a simulated chat server and a fake clock, and checks what is shown,
 * requested and kept in the outbox. The server is the array `stored`; the flags `isDown`,
 * `refusal` and `losesAnswer` choose how it fails. `open` fills it and loads the first page, then
 * a test adds messages, reports them with `receive` or not at all, and moves the clock so that
 * reloads and retries can run.
 */
import type { ChatId } from '@/calls/records'
import type { PageQuery } from '@/core/server/server'
import type { ChatClient } from '../clients'
import type { ChatMessage } from '../records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, watch } from 'vue'
import { ServerError } from '@/core/server/server'
import { refreshAll } from '@/core/server/upToDate'
import { useChat } from './useChat'

const { refreshNotificationNumber } = vi.hoisted(() => ({ refreshNotificationNumber: vi.fn(() => Promise.resolve(0)) }))
vi.mock('@/notifications/NotificationService', () => ({ refreshNotificationNumber }))
// Messages sent through the mock belong to 'me'; the outbox recognizes only the user's own
// messages when it searches for a lost one.
vi.mock('@/core/session/authUserUtils', () => ({ isYou: ({ vrkId }: { vrkId: string }) => vrkId === 'me' }))

/** Messages on the server, from oldest to newest. */
let stored: ChatMessage[] = []
let isDown = false
let refusal: string | undefined
/** The server handles the next request, but its response is lost. */
let losesAnswer = false

const start = Date.UTC(2030, 0, 1)
/**
 * The id is also the offset of the timestamp, so a higher id is newer. The outbox relies on that
 * order when it looks for messages after a given time.
 */
const message = (id: number, content = `${id}`, vrkId = 'other') =>
  ({
    id,
    type: 'TEXT',
    content,
    timestamp: start + id,
    user: { vrkId, firstName: 'Ada', surname: 'Berti', imageId: null },
  }) as unknown as ChatMessage
/**
 * `value` runs only if the server is up, so a request made while it is down changes nothing.
 */
const answer = <Value>(value: () => Value) => (isDown ? Promise.reject(new ServerError(-1)) : Promise.resolve(value()))

const chat = {
  getMessages: vi.fn((_: ChatId, { pag = 1, lim = 20 }: PageQuery) =>
    answer(() => {
      // Pages run from newest to oldest. With 50 messages, page 2 holds 30 down to 11 and its
      // `lastResult` is 40; an empty page reports 0.
      const results = [...stored].reverse().slice((pag - 1) * lim, pag * lim)
      return {
        results,
        paginationInfo: {
          numResults: stored.length,
          numPages: 1,
          firstResult: 1,
          lastResult: results.length && (pag - 1) * lim + results.length,
        },
      }
    }),
  ),
  getMessage: vi.fn(() => answer(() => stored[0]!)),
  sendMessage: vi.fn((_: ChatId, content: string) => {
    if (refusal) return Promise.reject(new ServerError(400, { message: refusal }))
    return answer(() => {
      const sent = message(stored.length + 1, content, 'me')
      stored.push(sent)
      // The message is already stored when the error is thrown. The flag clears itself, so only
      // one answer is lost.
      if (!losesAnswer) return sent
      losesAnswer = false
      throw new ServerError(-1)
    })
  }),
} satisfies ChatClient

/**
 * A new id for a new chat, since outboxes stay in a module-wide map and would carry over from an
 * earlier test.
 */
let id = 0
let screen: EffectScope
async function open(count: number, { isAgain = false } = {}) {
  if (!isAgain) {
    stored = Array.from({ length: count }, (_, index) => message(index + 1))
    id++
  }
  screen = effectScope()
  const shown = screen.run(() => useChat({ chat, module: 'maintenance' }, id as unknown as ChatId, null))!
  await vi.advanceTimersByTimeAsync(0)
  const ids = () => shown.messages.value.map(message => Number(message.id))
  return {
    ...shown,
    ids,
    ends: () => [ids()[0], ids().at(-1), ids().length],
    contents: () => shown.messages.value.map(({ content }) => content),
    unsent: () => shown.outbox.box.unsent.map(({ content, state }) => `${content} ${state}`),
  }
}
const refresh = async () => {
  refreshAll()
  await vi.advanceTimersByTimeAsync(1000)
}
beforeEach(() => {
  vi.useFakeTimers({ now: start })
  isDown = losesAnswer = false
  refusal = undefined
  vi.clearAllMocks()
})
afterEach(() => {
  screen.stop()
  sessionStorage.clear()
  vi.useRealTimers()
})

it('opens a chat of 10,000 messages with one page, and loads older ones without a gap while new ones arrive', async () => {
  const { list, receive, ends } = await open(10_000)
  expect([chat.getMessages.mock.calls.length, ...ends()]).toEqual([1, 9981, 10_000, 20])
  for (let next = 10_001; next <= 10_025; next++) {
    stored.push(message(next))
    receive(JSON.stringify(message(next)))
  }
  await vi.advanceTimersByTimeAsync(1000)
  await list.more!()
  await list.more!()
  // The 25 arrivals make 45 rows and shift the server's pages. The numbers fit loading pages 3 and
  // 4: page 3 runs from 9985 to 9966 and adds 15, page 4 adds 20, which makes 80.
  expect(ends()).toEqual([9946, 10_025, 80])
  expect(chat.getMessage).toHaveBeenCalledTimes(1)
})

it('loads all messages up to the first one, even if one was missed', async () => {
  const { list, receive, ids } = await open(50)
  stored.push(message(51), message(52))
  receive(message(52))
  // The limit of 10 turns lets wrong paging fail the test instead of looping forever.
  for (let turn = 0; turn < 10 && list.paging!.lastResult < list.paging!.numResults; turn++) await list.more!()
  expect([ids()[0], chat.getMessages.mock.calls.length]).toEqual([1, 3])
})

it('adds a thousand simultaneous messages in a few steps', async () => {
  const { messages, receive, ids } = await open(1)
  const drawn = vi.fn()
  screen.run(() => watch(messages, drawn))
  for (let next = 2; next <= 1001; next++) receive(message(next))
  // The first message is shown at once; the other 999 are collected and follow in a second step.
  expect(ids()).toEqual([1, 2])
  await vi.advanceTimersByTimeAsync(100)
  expect([ids().length, drawn.mock.calls.length]).toEqual([1001, 2])
})

it.each([10, 500])('has the newest messages without a gap after %i were missed', async missed => {
  const { list, ids } = await open(100)
  await list.more!()
  for (let count = 0; count < missed; count++) stored.push(message(stored.length + 1))
  await refresh()
  const newest = 100 + missed
  // Two pages were loaded, so 40 rows are expected again: 71 to 110 after 10 missed messages, 561
  // to 600 after 500.
  expect(ids()).toEqual(Array.from({ length: 40 }, (_, index) => newest - 39 + index))
})

it('marks as read what came while no notices did, and lets the bell count again', async () => {
  const { catchUp, ids } = await open(3)
  stored.push(message(4))
  catchUp()
  await vi.advanceTimersByTimeAsync(1000)
  expect([ids(), chat.getMessage.mock.calls, refreshNotificationNumber.mock.calls.length]).toEqual([[1, 2, 3, 4], [[4]], 1])
})

it('shows how a call has ended', async () => {
  const { list, contents } = await open(3)
  // Replaced by a copy, because the server hands out its own objects and a change in place could
  // show up without a reload.
  stored[1] = { ...stored[1]!, content: 'over' }
  list.refresh()
  await vi.advanceTimersByTimeAsync(1000)
  expect(contents()).toEqual(['1', 'over', '3'])
})

it('reloads after a notice with an invalid message', async () => {
  const { receive, ids } = await open(1)
  stored.push(message(2))
  // Valid JSON, but without the other fields of a message, so the text can only come from the
  // server.
  receive('{"id": 2}')
  await vi.advanceTimersByTimeAsync(1000)
  expect(ids()).toEqual([1, 2])
})

it('keeps unsent messages after a page reload, and sends them in order', async () => {
  const { send, unsent } = await open(1)
  isDown = true
  await Promise.all([send('first'), send('second')])
  expect(unsent()).toEqual(['first waiting', 'second waiting'])
  const kept = sessionStorage.getItem(`vorkanta-chat-maintenance:${id}`)
  screen.stop()

  // Fresh modules have no outboxes in memory, so the messages must come from the session storage.
  vi.resetModules()
  const { useChat: useAgain } = await import('./useChat')
  expect(kept).toContain('second')
  isDown = false
  screen = effectScope()
  const again = screen.run(() => useAgain({ chat, module: 'maintenance' }, id as unknown as ChatId, null))!
  // Less than the 5000 ms after which the first outbox, whose timer still runs, would try again as
  // well.
  await vi.advanceTimersByTimeAsync(1000)
  expect([again.messages.value.map(({ content }) => content), again.outbox.box.unsent]).toEqual([['1', 'first', 'second'], []])
  expect(sessionStorage.getItem(`vorkanta-chat-maintenance:${id}`)).toBeNull()
})

it("doesn't send a message twice when only the response was lost, even if an older one has the same text", async () => {
  const { send, unsent } = await open(0)
  await send('yes')
  losesAnswer = true
  await send('yes')
  expect(unsent()).toEqual(['yes waiting'])
  // The retry finds the second 'yes' on the server and doesn't send it. The first one is no newer
  // than the time noted when the second was written, so it doesn't count.
  await vi.advanceTimersByTimeAsync(5000)
  expect([stored.map(({ content }) => content), unsent()]).toEqual([['yes', 'yes'], []])
})

it('finds a sent message on a later page', async () => {
  const { send, unsent } = await open(3)
  losesAnswer = true
  await send('yes')
  // 'yes' has id 4 and 36 newer messages follow. Page 1 holds 40 down to 21, all newer than the
  // noted time, so the search goes on to page 2.
  for (let next = 5; next <= 40; next++) stored.push(message(next))
  await vi.advanceTimersByTimeAsync(5000)
  expect([stored.filter(({ content }) => content === 'yes').length, unsent()]).toEqual([1, []])
})

it('sends a lost message again, even if older messages have the same text', async () => {
  const { send, list, unsent } = await open(30)
  // An own message with the same text that is older than the first page. Loading more brings it
  // into the list before the retry, which must still not take it for the lost one.
  stored[2] = message(3, 'yes', 'me')
  isDown = true
  await send('yes')
  isDown = false
  await list.more!()
  await vi.advanceTimersByTimeAsync(5000)
  expect([stored.filter(({ content }) => content === 'yes').length, unsent()]).toEqual([2, []])
})

it('keeps what the server refuses until the user decides', async () => {
  const { send, outbox, unsent } = await open(0)
  refusal = 'Closed'
  await send('late')
  expect([unsent(), outbox.box.unsent[0]?.reason]).toEqual([['late refused'], 'Closed'])
  refusal = undefined
  // Refused messages are skipped by the delivery loop; `retry` sets this one back to waiting and
  // starts the loop.
  await outbox.retry(outbox.box.unsent[0]!)
  expect([unsent(), stored.length]).toEqual([[], 1])
})
