/*
 * Checks the cache that the property editors of a dialog share: what it offers for a search, how a
 * change spreads to other lists, and which definition wins before saving. The cache reads `lists`
 * through a function, so tests can fill them after it is created. `speed` and `torque` serve all
 * tests and are therefore cloned before they go into a list that gets edited.
 */
import type { TemplateProperty } from '../../templates/records'
import { beforeEach, describe, expect, it } from 'vitest'
import { reactive } from 'vue'
import { blankProperty, newPropertiesCache, type PropertiesCache } from './propertiesCache'

const stored = (name: string, id: number) => ({ ...blankProperty(name), id, valueType: 'NUMERIC' }) as unknown as TemplateProperty
/**
 * Marks entries without an id, so the expected names also tell new properties from stored ones.
 */
const names = (properties: TemplateProperty[]) => properties.map(({ id, name }) => (id ? name : `NEW ${name}`))

const speed = stored('Speed', 1)
const torque = stored('Torque', 2)
let lists: TemplateProperty[][]
let cache: PropertiesCache

beforeEach(() => {
  lists = reactive([[], []])
  cache = newPropertiesCache(() => lists)
})

it.each([
  ['a name that nobody has', [], 'Spin', [], ['NEW Spin']],
  ['what the server has in other letters', [speed], 'speed', [], ['Speed']],
  ['nothing that the list has, in whatever letters', [speed, torque], '', ['SPEED'], ['Torque']],
  ['no new name without a text', [speed], '', [], ['Speed']],
] satisfies [string, TemplateProperty[], string, string[], string[]][])('offers %s', (_, found, text, listed, offered) => {
  expect(names(cache.offer(found, text, listed.map(blankProperty)))).toEqual(offered)
})

it('offers new properties in all editors of the dialog, newest first', () => {
  for (const name of ['Colour', 'Coating', 'Leak']) cache.keep(blankProperty(name))
  // Reversing the kept entries puts Coating before Colour, and Leak doesn't start with "co". The
  // typed text follows because no property has exactly that name, and the server's results come
  // last.
  expect(names(cache.offer([speed], 'co', []))).toEqual(['NEW Coating', 'NEW Colour', 'NEW co', 'Speed'])
  // Kept names match in any case, so "colour" isn't offered as another new name.
  expect(names(cache.offer([], 'colour', []))).toEqual(['NEW Colour'])
  expect(names(cache.offer([speed], '', [blankProperty('Leak')]))).toEqual(['NEW Coating', 'NEW Colour', 'Speed'])
})

it('applies a change to all lists and to the search results', () => {
  lists[0]!.push(structuredClone(speed), structuredClone(torque))
  lists[1]!.push(structuredClone(speed))
  const [edited] = lists[0]!
  edited!.enumValues.push({ value: 'slow' })
  cache.change(edited!)
  expect(lists[1]![0]!.enumValues).toEqual([{ value: 'slow' }])
  expect(lists[0]![1]!.enumValues).toEqual([])

  // The other list holds a copy, so an edit reaches it only through the next call of `change`.
  edited!.enumValues[0]!.value = 'fast'
  expect(lists[1]![0]!.enumValues).toEqual([{ value: 'slow' }])
  cache.change(edited!)
  // The search result passed in has no choices; the cached entry of the same name takes its place.
  expect(cache.offer([speed], '', [])[0]!.enumValues).toEqual([{ value: 'fast' }])
})

it('distinguishes a new property from a stored one with the same name', () => {
  lists[0]!.push(blankProperty('Speed'))
  lists[1]!.push(structuredClone(speed))
  lists[0]![0]!.required = true
  // The names are equal, but one has no id and the other has 1, so the change must stay in its own
  // list.
  cache.change(lists[0]![0]!)
  expect(lists[1]![0]!.required).toBe(false)
})

describe('sends one definition for each property', () => {
  const changedBy = (changes: object) => ({ ...speed, ...changes })
  const template = (...stages: TemplateProperty[]) => ({
    properties: [],
    stages: stages.map(property => ({ properties: [structuredClone(property)] })),
  })
  const definitions = (record: { stages: { properties: TemplateProperty[] }[] }) => record.stages.map(({ properties }) => properties[0])

  // `sent` and `stored` hold one property per stage. In the last case the first stage sent equals
  // the stored definition, so it is passed over and the differing one from the second stage wins.
  it.each<[what: string, isChanged: boolean, sent: TemplateProperty[], stored: TemplateProperty[], wanted: TemplateProperty]>([
    [
      'that changed here, also in a stage that others have added',
      true,
      [changedBy({ required: true }), speed],
      [speed, speed],
      changedBy({ required: true }),
    ],
    [
      'that changed by others, also in a stage added here',
      false,
      [changedBy({ array: true }), speed],
      [changedBy({ array: true })],
      changedBy({ array: true }),
    ],
    [
      'that changed here after others have used it first',
      true,
      [speed, changedBy({ required: true })],
      [speed, speed],
      changedBy({ required: true }),
    ],
  ])('%s', (_, isChanged, sent, stored, wanted) => {
    const draft = template(...sent)
    // The lists are empty here, so this only records that Speed was changed; the definition itself
    // is taken from the draft.
    if (isChanged) cache.change(speed)
    expect(definitions(cache.unify(draft, template(...stored)))).toEqual([wanted, wanted])
  })
})
