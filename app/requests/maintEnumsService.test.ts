import { expect, it, vi } from 'vitest'
import { watchEffect } from 'vue'
import { getRequestPriority } from './maintEnumsService'

it('retries a list that could not be loaded or was empty, with one request at a time, and updates its readers', async () => {
  vi.useFakeTimers()
  const answers = [Response.json({}, { status: 503 }), Response.json({ list: [] }), Response.json({ list: [{ code: 'HIGH' }] })]
  const fetch = vi.fn(() => Promise.resolve(answers.shift()!))
  vi.stubGlobal('fetch', fetch)

  const seen: string[][] = []
  watchEffect(() => seen.push([...getRequestPriority()]))
  getRequestPriority()
  await vi.advanceTimersByTimeAsync(4999)
  expect([fetch.mock.calls.length, seen]).toEqual([1, [[]]])

  await vi.advanceTimersByTimeAsync(60_000)
  expect([fetch.mock.calls.length, seen]).toEqual([3, [[], ['HIGH']]])
  vi.useRealTimers()
})
