/*
 * Runs `withOwnChanges` on a base record, the user's version and the stored one, and compares the
 * joined record with the expected one. A table covers one situation per row, with both sides given
 * as differences from one shared base. A separate test looks at the keys of the result, which the
 * table's comparison can't tell apart from undefined values.
 */
import { expect, it } from 'vitest'
import { withOwnChanges } from './ownChanges'

/**
 * The lists differ in how their entries are matched: `checks` by id, `people` through the id of
 * their user, `parts` by the description of the component even where it has an id, `limits` by
 * name, `images` by the text itself. `values` have no key and go by index, so their number has to
 * stay equal on both sides.
 */
const before = {
  title: 'Oil',
  line: { id: 1, kind: 'A' },
  limits: [{ name: 'High', max: 80 }],
  images: ['a'],
  values: [{ value: null }, { value: null }],
  checks: [{ id: 1 }, { id: 2 }],
  people: [{ user: { id: 7 }, time: 0 }],
  parts: [{ component: { id: 5, description: 'Seal' }, quantity: 1 }],
}

// Each row holds a name, the user's fields, the others' fields and the expected ones. A list given
// here replaces the whole list of `before`, so an entry left out counts as deleted: without Seal
// in the user's `parts`, it is gone from the result. Expected order matters too: entries that only
// the user has come after the stored ones.
it.each<[string, object, object, object]>([
  [
    'two who fill in different points',
    { checks: [{ id: 1, value: 'DONE' }, { id: 2 }] },
    { checks: [{ id: 1 }, { id: 2, value: 'UNDONE' }] },
    {
      checks: [
        { id: 1, value: 'DONE' },
        { id: 2, value: 'UNDONE' },
      ],
    },
  ],
  [
    'a note on a point that another one has ticked',
    { checks: [{ id: 1, notes: 'Dry' }, { id: 2 }] },
    { checks: [{ id: 1, value: 'DONE' }, { id: 2 }] },
    { checks: [{ id: 1, notes: 'Dry', value: 'DONE' }, { id: 2 }] },
  ],
  [
    'an own time, and somebody who came',
    { people: [{ user: { id: 7 }, time: 9 }] },
    {
      people: [
        { user: { id: 7 }, time: 0 },
        { user: { id: 8 }, time: 3 },
      ],
    },
    {
      people: [
        { user: { id: 7 }, time: 9 },
        { user: { id: 8 }, time: 3 },
      ],
    },
  ],
  [
    'a part taken off, and two new ones',
    { parts: [{ component: { id: null, description: 'Belt' }, quantity: 1 }] },
    {
      parts: [
        { component: { id: 5, description: 'Seal' }, quantity: 1 },
        { component: { id: 6, description: 'Fan' }, quantity: 2 },
      ],
    },
    {
      parts: [
        { component: { id: 6, description: 'Fan' }, quantity: 2 },
        { component: { id: null, description: 'Belt' }, quantity: 1 },
      ],
    },
  ],
  [
    'an entry that has no identifier yet, and one of others',
    { checks: [{ notes: 'Own' }, { id: 1 }, { id: 2 }] },
    { checks: [{ id: 1 }, { id: 2 }, { id: 3 }] },
    { checks: [{ id: 1 }, { id: 2 }, { id: 3 }, { notes: 'Own' }] },
  ],
  [
    'thresholds, which only a name tells apart',
    { limits: [{ name: 'High', max: 90 }] },
    {
      limits: [
        { name: 'High', max: 80 },
        { name: 'Top', max: 99 },
      ],
    },
    {
      limits: [
        { name: 'High', max: 90 },
        { name: 'Top', max: 99 },
      ],
    },
  ],
  [
    'a change of what another one has renamed: both stay',
    { limits: [{ name: 'High', max: 90 }] },
    { limits: [{ name: 'Hot', max: 80 }] },
    {
      limits: [
        { name: 'Hot', max: 80 },
        { name: 'High', max: 90 },
      ],
    },
  ],
  [
    'what was saved before without an answer, and got its identifier then',
    { checks: [{ id: 1 }, { id: 2 }, { notes: 'Own' }] },
    { checks: [{ id: 1 }, { id: 2 }, { id: 3, notes: 'Own' }] },
    { checks: [{ id: 1 }, { id: 2 }, { id: 3, notes: 'Own' }] },
  ],
  [
    'a word that both have typed',
    { parts: [...before.parts, { id: null, description: 'Belt', editable: true }] },
    { parts: [...before.parts, { id: 6, description: 'Belt' }] },
    { parts: [...before.parts, { id: 6, description: 'Belt' }] },
  ],
  [
    'documents, each with its default version',
    { checks: [...before.checks, { id: 3, defaultVersion: { id: 7 } }] },
    { checks: [...before.checks, { id: 4, defaultVersion: { id: 8 } }] },
    { checks: [...before.checks, { id: 4, defaultVersion: { id: 8 } }, { id: 3, defaultVersion: { id: 7 } }] },
  ],
  ['pictures of both', { images: ['a', 'c'] }, { images: ['a', 'b'] }, { images: ['a', 'b', 'c'] }],
  [
    'two measured values of one piece',
    { values: [{ value: 5 }, { value: null }] },
    { values: [{ value: null }, { value: 5 }] },
    { values: [{ value: 5 }, { value: 5 }] },
  ],
  ['a choice that both have changed', { line: { id: 2, kind: 'A' } }, { line: { id: 3, kind: 'B' } }, { line: { id: 2, kind: 'A' } }],
  ['the same field: the last one counts', { title: 'Mine' }, { title: 'Theirs' }, { title: 'Mine' }],
  ['a list without order of its own', { title: undefined, tags: ['a'] }, { tags: ['b'] }, { title: undefined, tags: ['a'] }],
])('joins %s', (_, own, others, joined) => {
  // Fields that a row doesn't name are equal in all three versions, so they must come out as they
  // were.
  expect(withOwnChanges(before, { ...before, ...own }, { ...before, ...others })).toEqual({ ...before, ...joined })
})

it('leaves no trace of what one of them has taken out', () => {
  // `toEqual` takes an undefined field for a missing one, hence the keys: `it` was removed by the
  // others, `de` by the user, and only `en` may be left.
  expect(
    Object.keys(withOwnChanges<object>({ en: 'Plan', it: 'Piano', de: 'Plan' }, { en: 'Own', it: 'Piano' }, { en: 'Plan', de: 'Plan' })),
  ).toEqual(['en'])
})
