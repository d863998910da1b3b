import type { ChatId } from '@/calls/records'
import type { PageQuery } from '@/core/server/server'
import type { ChatClient } from '../clients'
import type { ChatMessage } from '../records'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, watch } from 'vue'
import { ServerError } from '@/core/server/server'
import { useChat } from './useChat'

vi.mock('@/core/session/authUserUtils', () => ({ isYou: ({ vrkId }: { vrkId: string }) => vrkId === 'me' }))

/** What the server has, the oldest first. */
let stored: ChatMessage[] = []
let isDown = false
let refusal: string | undefined
/** The next answer gets lost, though the server has done what it was asked for. */
let losesAnswer = false

const message = (id: number, content = `${id}`, vrkId = 'other') =>
  ({
    id,
    type: 'TEXT',
    content,
    timestamp: id,
    user: { vrkId, firstName: 'Ada', surname: 'Berti', imageId: null },
  }) as unknown as ChatMessage
const answer = <Value>(value: () => Value) => (isDown ? Promise.reject(new ServerError(-1)) : Promise.resolve(value()))

const chat = {
  getMessages: vi.fn((_: ChatId, { pag = 1, lim = 20 }: PageQuery) =>
    answer(() => {
      const results = [...stored].reverse().slice((pag - 1) * lim, pag * lim)
      return {
        results,
        paginationInfo: { numResults: stored.length, numPages: 1, firstResult: 1, lastResult: (pag - 1) * lim + results.length },
      }
    }),
  ),
  getMessage: vi.fn(() => answer(() => stored[0]!)),
  sendMessage: vi.fn((_: ChatId, content: string) => {
    if (refusal) return Promise.reject(new ServerError(400, { message: refusal }))
    return answer(() => {
      const sent = message(stored.length + 1, content, 'me')
      stored.push(sent)
      if (!losesAnswer) return sent
      losesAnswer = false
      throw new ServerError(-1)
    })
  }),
} satisfies ChatClient

let id = 0
let screen: EffectScope
async function open(count: number, { isAgain = false, isRefreshed = false } = {}) {
  if (!isAgain) {
    stored = Array.from({ length: count }, (_, index) => message(index + 1))
    id++
  }
  screen = effectScope()
  const shown = screen.run(() => useChat({ chat, module: 'maintenance' }, id as unknown as ChatId, null))!
  if (isRefreshed) void shown.refresh()
  await vi.advanceTimersByTimeAsync(0)
  const ids = () => shown.chat.messages.map(message => Number(message.id))
  return {
    ...shown,
    ids,
    ends: () => [ids()[0], ids().at(-1), ids().length],
    unsent: () => shown.outbox.box.unsent.map(({ content, state }) => `${content} ${state}`),
  }
}
beforeEach(() => {
  vi.useFakeTimers()
  isDown = losesAnswer = false
  refusal = undefined
  vi.clearAllMocks()
})
afterEach(() => {
  screen.stop()
  sessionStorage.clear()
  vi.useRealTimers()
})

it('opens 10,000 messages with one page, and goes back without a gap while others come', async () => {
  const { chat: shown, loadOlder, receive, ends } = await open(10_000)
  expect([chat.getMessages.mock.calls.length, ...ends(), shown.hasMore]).toEqual([1, 9981, 10_000, 20, true])
  for (let next = 10_001; next <= 10_025; next++) {
    stored.push(message(next))
    receive(JSON.stringify(message(next)))
  }
  await loadOlder()
  await loadOlder()
  expect(ends()).toEqual([9946, 10_025, 80])
  await vi.advanceTimersByTimeAsync(1000)
  expect(chat.getMessage).toHaveBeenCalledTimes(1)
})

it('shows one page when it is refreshed before that has come', async () => {
  expect((await open(10_000, { isRefreshed: true })).ends()).toEqual([9981, 10_000, 20])
})

it('draws a thousand messages that come at once in a few steps', async () => {
  const { chat: shown, receive, ids } = await open(1)
  const drawn = vi.fn()
  screen.run(() => watch(() => shown.messages, drawn, { flush: 'sync' }))
  for (let next = 2; next <= 1001; next++) receive(message(next))
  expect(ids()).toEqual([1, 2])
  await vi.advanceTimersByTimeAsync(100)
  expect([ids().length, drawn.mock.calls.length]).toEqual([1001, 2])
})

it('says that a page is missing, and goes on from there', async () => {
  const { chat: shown, loadOlder, ends } = await open(30)
  isDown = true
  await loadOlder()
  expect([shown.failed, ...ends()]).toEqual([true, 11, 30, 20])
  isDown = false
  await loadOlder()
  expect([shown.failed, shown.hasMore, ...ends()]).toEqual([false, false, 1, 30, 30])
})

it('brings what was missed though an older page is missing', async () => {
  const { loadOlder, refresh, ends } = await open(30)
  isDown = true
  await loadOlder()
  isDown = false
  stored.push(message(31))
  await refresh()
  expect(ends()).toEqual([11, 31, 21])
})

it.each([
  ['fills a gap of several pages', 50, [81, 150, 70]],
  ['starts from the newest after a long absence', 500, [501, 600, 100]],
])('%s once the notices are back', async (_, missed, expected) => {
  const { refresh, ends } = await open(100)
  for (let count = 0; count < missed; count++) stored.push(message(stored.length + 1))
  await refresh()
  expect(ends()).toEqual(expected)
})

it('shows how a call has ended', async () => {
  const { chat: shown, refresh } = await open(3)
  stored[1] = { ...stored[1]!, content: 'over' }
  await Promise.all([refresh(), refresh()])
  expect(shown.messages.map(({ content }) => content)).toEqual(['1', 'over', '3'])
})

it('takes nothing broken from a notice, but looks what it was about', async () => {
  const { receive, ids } = await open(1)
  stored.push(message(2))
  receive('{"id": 2}')
  await vi.advanceTimersByTimeAsync(0)
  expect(ids()).toEqual([1, 2])
})

it('keeps what is written during an outage, over a reload of the page, and sends it in its order', async () => {
  const { send, unsent } = await open(1)
  isDown = true
  await Promise.all([send('first'), send('second')])
  expect(unsent()).toEqual(['first waiting', 'second waiting'])
  const kept = sessionStorage.getItem(`vorkanta-chat-maintenance:${id}`)
  screen.stop()

  vi.resetModules()
  const { useChat: useAgain } = await import('./useChat')
  expect(kept).toContain('second')
  isDown = false
  screen = effectScope()
  const again = screen.run(() => useAgain({ chat, module: 'maintenance' }, id as unknown as ChatId, null))!
  await vi.advanceTimersByTimeAsync(0)
  expect([again.chat.messages.map(({ content }) => content), again.outbox.box.unsent]).toEqual([['1', 'first', 'second'], []])
  expect(sessionStorage.getItem(`vorkanta-chat-maintenance:${id}`)).toBeNull()
})

it('sends nothing twice when only the answer was lost, though the same words were said before', async () => {
  const { send, unsent } = await open(0)
  await send('yes')
  losesAnswer = true
  await send('yes')
  expect(unsent()).toEqual(['yes waiting'])
  await vi.advanceTimersByTimeAsync(5000)
  expect([stored.map(({ content }) => content), unsent()]).toEqual([['yes', 'yes'], []])
})

it('keeps what the server refuses until the user decides', async () => {
  const { send, outbox, unsent } = await open(0)
  refusal = 'Closed'
  await send('late')
  expect([unsent(), outbox.box.unsent[0]?.reason]).toEqual([['late refused'], 'Closed'])
  refusal = undefined
  await outbox.retry(outbox.box.unsent[0]!)
  expect([unsent(), stored.length]).toEqual([[], 1])
})
