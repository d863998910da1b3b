import { expect, it, vi } from 'vitest'
import { lookup } from './lookup'
import { ServerError } from './server'

it.each([
  ['again after a lost answer', new ServerError(-1), 2],
  ['no more after a refusal', new ServerError(409, {}), 1],
  ['again once the user may have signed in again', new ServerError(401, { code: 11 }), 2],
])('asks %s', async (_, failure, questions) => {
  vi.useFakeTimers()
  const ask = vi.fn(() => Promise.resolve(['HIGH'])).mockRejectedValueOnce(failure)
  lookup(ask, []).read()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ask).toHaveBeenCalledTimes(questions)
  vi.useRealTimers()
})
