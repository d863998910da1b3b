/*
 * Follows the cached group through a failure, a shared request and two reloads. The steps build on
 * each other, since the cache lives in the module.
 */
import { expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { getOwnGroupAfresh, getOwnGroupInfo, getOwnGroupInfoValue } from './GroupService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)
const answer = (name: string) => fetched.mockResolvedValueOnce(new Response(JSON.stringify({ name })))

it('asks for the own group once, and again only when told to', async () => {
  fetched.mockResolvedValueOnce(new Response(null, { status: 500 }))
  await expect(getOwnGroupInfo()).rejects.toBeInstanceOf(ServerError)
  expect(getOwnGroupInfoValue()).toBeNull()

  // The failed request is no longer pending, so this one is sent. The second call finds it pending
  // and shares it, although it asks for a fresh group.
  answer('Valdorsa')
  const [first, second] = await Promise.all([getOwnGroupInfo(), getOwnGroupAfresh()])
  expect(first).toMatchObject({ name: 'Valdorsa', modules: {} })
  expect([second, await getOwnGroupInfo(), getOwnGroupInfoValue()]).toEqual(Array(3).fill(first))
  // The failed request and the shared one; the later reads came from the cache.
  expect(fetched).toHaveBeenCalledTimes(2)

  answer('Valdorsa Meccanica')
  await getOwnGroupInfo(true)
  expect(getOwnGroupInfoValue()?.name).toBe('Valdorsa Meccanica')

  answer('Valdorsa Utensili')
  expect((await getOwnGroupAfresh()).name).toBe('Valdorsa Utensili')
})
