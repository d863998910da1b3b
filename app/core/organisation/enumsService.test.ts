import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAllRoles, getLanguages, ready } from './enumsService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('loads a list when it is first used, and after a failure every five seconds, however many read it', async () => {
  fetched.mockImplementation(() => Promise.resolve(Response.json({}, { status: 503 })))
  const read = setInterval(getLanguages, 100)
  await vi.advanceTimersByTimeAsync(240_000)
  expect(fetched.mock.calls.length).toBeLessThan(50)

  fetched.mockImplementation(() => Promise.resolve(Response.json({ results: [{ id: 1, code: 'USER' }] })))
  await vi.advanceTimersByTimeAsync(5000)
  expect(getLanguages()).toHaveLength(1)
  clearInterval(read)
})

it('asks at once for a dialog that needs the lists', async () => {
  fetched.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  expect(getAllRoles()).toEqual([])
  await vi.advanceTimersByTimeAsync(1000)
  await ready()
  expect(getAllRoles()).toEqual([{ id: 1, code: 'USER' }])
})
