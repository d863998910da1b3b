import { expect, it, vi } from 'vitest'
import { getAllRoles, getLanguages } from './enumsService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)

it('loads a list when it is first used, and again after a failure', async () => {
  fetched.mockRejectedValue(new TypeError('Failed to fetch'))
  expect(getLanguages()).toEqual([])
  expect(getLanguages()).toEqual([])
  expect(fetched).toHaveBeenCalledTimes(1)

  fetched.mockImplementation(() => Promise.resolve(new Response('{"results":[{"id":1,"code":"USER"}]}')))
  await vi.waitFor(() => expect(getAllRoles()).toEqual([{ id: 1, code: 'USER' }]))
  expect(getLanguages()).toEqual([])
  await vi.waitFor(() => expect(getLanguages()).toHaveLength(1))
  expect(fetched).toHaveBeenCalledTimes(3)
})
