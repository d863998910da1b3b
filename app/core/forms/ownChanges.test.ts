import { expect, it } from 'vitest'
import { withOwnChanges } from './ownChanges'

const before = { title: 'Oil', checks: [{ id: 1 }, { id: 2 }], people: [{ user: { id: 7 }, time: 0 }], parts: [{ component: { id: 5, description: 'Seal' }, quantity: 1 }] }

it.each<[string, object, object, object]>([
  ['two who fill in different points', { checks: [{ id: 1, value: 'DONE' }, { id: 2 }] }, { checks: [{ id: 1 }, { id: 2, value: 'UNDONE' }] }, { checks: [{ id: 1, value: 'DONE' }, { id: 2, value: 'UNDONE' }] }],
  ['a note on a point that another one has ticked', { checks: [{ id: 1, notes: 'Dry' }, { id: 2 }] }, { checks: [{ id: 1, value: 'DONE' }, { id: 2 }] }, { checks: [{ id: 1, notes: 'Dry', value: 'DONE' }, { id: 2 }] }],
  ['an own time, and somebody who came', { people: [{ user: { id: 7 }, time: 9 }] }, { people: [{ user: { id: 7 }, time: 0 }, { user: { id: 8 }, time: 3 }] }, { people: [{ user: { id: 7 }, time: 9 }, { user: { id: 8 }, time: 3 }] }],
  ['a part taken off, and two new ones', { parts: [{ component: { id: null, description: 'Belt' }, quantity: 1 }] }, { parts: [{ component: { id: 5, description: 'Seal' }, quantity: 1 }, { component: { id: 6, description: 'Fan' }, quantity: 2 }] }, { parts: [{ component: { id: 6, description: 'Fan' }, quantity: 2 }, { component: { id: null, description: 'Belt' }, quantity: 1 }] }],
  ['an entry that has no identifier yet, and one of others', { checks: [{ notes: 'Own' }, { id: 1 }, { id: 2 }] }, { checks: [{ id: 1 }, { id: 2 }, { id: 3 }] }, { checks: [{ id: 1 }, { id: 2 }, { id: 3 }, { notes: 'Own' }] }],
  ['the same field: the last one counts', { title: 'Mine' }, { title: 'Theirs' }, { title: 'Mine' }],
  ['a list without order of its own', { title: undefined, tags: ['a'] }, { tags: ['b'] }, { title: undefined, tags: ['a'] }],
])('joins %s', (_, own, others, joined) => {
  expect(withOwnChanges(before, { ...before, ...own }, { ...before, ...others })).toEqual({ ...before, ...joined })
})

it('leaves no trace of what one of them has taken out', () => {
  expect(Object.keys(withOwnChanges<object>({ en: 'Plan', it: 'Piano', de: 'Plan' }, { en: 'Own', it: 'Piano' }, { en: 'Plan', de: 'Plan' }))).toEqual(['en'])
})
