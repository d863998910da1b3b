import { expect, it, vi } from 'vitest'
import { watchEffect } from 'vue'
import { getRequestPriority } from './maintEnumsService'

const settled = () => new Promise(resolve => setTimeout(resolve, 20))

it('asks again for a list that could not be loaded, and never twice at a time', async () => {
  const answers = [Response.json({}, { status: 503 }), Response.json({ list: [] }), Response.json({ list: [{ code: 'HIGH' }] })]
  const fetch = vi.fn(() => Promise.resolve(answers.shift()!))
  vi.stubGlobal('fetch', fetch)
  vi.spyOn(console, 'error').mockReturnValue()

  const seen: string[][] = []
  watchEffect(() => seen.push([...getRequestPriority()]))
  getRequestPriority()
  await settled()
  expect([fetch.mock.calls.length, seen]).toEqual([1, [[]]])

  for (let opening = 0; opening < 4; opening++) {
    getRequestPriority()
    await settled()
  }
  expect([fetch.mock.calls.length, seen]).toEqual([3, [[], ['HIGH']]])
})
