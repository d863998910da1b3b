// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest'
import { itemTree } from './itemTree.ts'
import { type Platform, startPlatform } from './server.ts'
import { client } from './testing.ts'

/**
 * All rows share this platform, so the copies that accepted rows make are still there when later
 * rows run.
 */
let platform: Platform
let token: string
beforeAll(async () => {
  platform = await startPlatform()
  token = await client(platform).signIn('laura.benassi@valdorsa.example')
})
afterAll(() => platform.stop())

it.each<[string, string | null, number]>([
  ['Compressor 1', null, 200],
  ['Compressor 1', 'Turning line 1', 200],
  ['Compressor 1', 'Compressor 1', 200],
  ['Machining', null, 200],
  ['Turning line 1', 'Painting', 200],
  ['Turning line 1', null, 400],
  ['Turning line 1', 'Turning line 2', 400],
  ['Machining', 'Turning line 2', 400],
])('copies %s into %s', async (name, place, status) => {
  const { items } = platform.records
  // Copies keep their name, so several items may match; the first in the collection is taken each
  // time.
  const named = (text: string) => items.where(item => item.name === text)[0]!
  // Has to be collected before the request: when an item is copied into itself, its copy would
  // otherwise count as part of the branch.
  const branch = [named(name), ...itemTree(items).below(named(name))]
  // Stays null for a copy to the top level, which is also the parentId expected below.
  const destination = place && named(place).id
  const before = [...items].length

  const answer = await client(platform).ask('POST', `items/${named(name).id}/clone`, token, { destination })
  expect(answer.status).toBe(status)
  // A refused copy leaves nothing behind.
  expect([...items].length - before).toBe(status === 200 ? branch.length : 0)
  if (status === 200) expect(items.get(answer.body.id)).toMatchObject({ name, parentId: destination, associations: [] })
})
