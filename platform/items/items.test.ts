// @vitest-environment node
import { expect, it } from 'vitest'
import type { Collection, Row } from '../core/collection.ts'
import { itemTree } from './itemTree.ts'
import { testPlatform } from '../testing.ts'

/**
 * Sends requests to one started platform to check what the item addresses answer to users of
 * different companies, then looks into `platform.records` for what a request changed. The tests
 * share these records, so the copies that one makes are still there for the next. That is why they
 * compare counts before and after, and take back the links they add.
 */
const { platform, ask, signIn } = await testPlatform()
const token = await signIn('laura.benassi@valdorsa.example')

/** Adds a record; the answer removes it. */
function keep<R extends Row>(rows: Collection<R>, record: Partial<R>) {
  const row = rows.add(record)
  return () => rows.remove(row)
}

it.each([
  ['laura.benassi@valdorsa.example', 'Montelago plant', ['Brine pump', 'Cooling pump', 'Dye pump', 'Machining centre MC-5']],
  ['marco.pellizzari@valdorsa.example', 'Machining', ['Brine pump', 'Cooling pump', 'Dye pump', 'Machining centre MC-5']],
  ['anna.rovaris@rovo.example', undefined, []],
])('knows where %s begins and what his company maintains', async (username, unit, maintained) => {
  const person = await signIn(username)
  expect((await ask('GET', 'items/defaultBULine', person)).body.name).toBe(unit)
  // The searches run together, but `Promise.all` keeps the order of the texts, so the joined list
  // can be compared as it is. A second hit for one text would fail the test too.
  const found = await Promise.all(
    ['brine', 'cooling', 'dye', 'mc-5'].map(text => ask('GET', `items/maintenanceAssistance?search=${text}`, person)),
  )
  expect(found.flatMap(({ body }) => body.results!.map(item => item.name))).toEqual(maintained)
})

it('finds the machines of customers for those who maintain them, but not among the own ones', async () => {
  const manager = await signIn('valentina.orsatti@valdorsa.example')
  const { items, groups } = platform.records
  const own = groups.get(items.first(({ name }) => name === 'Montelago plant')!.groupId)
  const ownersOf = async (query: string) => {
    const { results } = (await ask('GET', `items?rootOnly=true&shortInfo=true&roleCode=USER.MNT.MNT_MANAGER${query}`, manager)).body
    // The set holds whether the results belong to the own group: both values mean at least one
    // item of each sort. An empty answer gives an empty set and fails.
    return new Set(results!.map(({ id }) => items.get(id).groupId === own.id))
  }
  expect(await ownersOf('')).toEqual(new Set([true, false]))
  expect(await ownersOf(`&groupId=${own.vrkId}`)).toEqual(new Set([true]))
})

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
  // Copies keep the name of their original, so after a successful case several items can match.
  const named = (text: string) => items.where(item => item.name === text)[0]!
  // This must be taken before the request: when "Compressor 1" is copied into itself, the copy
  // ends up below it and would be counted as well.
  const branch = [named(name), ...itemTree(items).below(named(name))]
  const destination = place && named(place).id
  const before = [...items].length

  const answer = await ask('POST', `items/${named(name).id}/clone`, token, { destination })
  expect(answer.status).toBe(status)
  // A rejected copy creates no items.
  expect([...items].length - before).toBe(status === 200 ? branch.length : 0)
  if (status === 200) expect(items.get(answer.body.id)).toMatchObject({ name, parentId: destination, associations: [] })
})

it('copies a customer’s branch into the own tree alone', async () => {
  const { items } = platform.records
  const pump = items.first(({ name }) => name === 'Brine pump')!
  const clone = (destination: number | null) => ask('POST', `items/${pump.id}/clone`, token, { destination })
  expect((await clone(pump.parentId)).status).toBe(403)
  // Without a destination the copy becomes a root, and it gets the group 12.
  expect(items.get((await clone(null)).body.id)).toMatchObject({ name: 'Brine pump', parentId: null, groupId: 12 })
})

// Each function links a record to the line and returns the way to remove it again.
it.each<[string, (itemId: number) => () => void]>([
  ['a template', itemId => keep(platform.records.templates, { itemId })],
  ['a template of orders', itemId => keep(platform.records.orderTemplates, { itemId })],
  ['a production', lineId => keep(platform.records.productions, { lineId })],
  ['a movement of goods', sourceId => keep(platform.records.movements, { sourceId })],
])('keeps a line, and all above it, as long as there is %s', async (_, use) => {
  const { items } = platform.records
  const parent = items.add({ name: 'New hall', type: 'BUSINESS_UNIT' })
  const line = items.add({ name: 'New line', type: 'LINE', parentId: parent.id })
  const free = use(line.id)
  // Nothing refers to the hall itself. It is kept because `usedItems` adds all that is above a
  // used item.
  for (const { id } of [line, parent]) {
    expect((await ask('GET', `items/${id}`, token)).body.deletable).toBe(false)
    expect((await ask('DELETE', `items/${id}`, token)).status).toBe(400)
  }
  free()
  // The line still lies below the hall, which doesn't prevent the deletion once the link is gone.
  expect((await ask('DELETE', `items/${parent.id}`, token)).status).toBe(200)
})
