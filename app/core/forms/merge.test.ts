import { expect, it, vi } from 'vitest'
import { snapshotOf } from './draft'
import { type Conflict, holds, isSame, type Known, merge, mergeInto } from './merge'

const stored = {
  name: 'Pump',
  serialNumber: null as string | null,
  until: new Date(1) as Date | number,
  texts: { en: 'Plan', it: 'Piano' } as Record<string, string>,
  item: { id: 1, name: 'Press' } as object | null,
  family: null as object | null,
  stages: [
    { id: 1, name: 'Milling', hints: '', sequenceOrderNumber: 1 },
    { id: 2, name: 'Packing', hints: '', sequenceOrderNumber: 2 },
  ] as object[],
  operators: [{ user: { id: 7, surname: 'Sow' }, time: 0 }] as object[],
  tags: [{ id: 6, description: 'Steel' }] as object[],
  images: ['a', 'b'],
  emails: [
    { address: 'a', preferred: true },
    { address: 'b', preferred: false },
  ] as object[],
  versions: [
    { id: 1, defaultVersion: true },
    { id: 2, defaultVersion: false },
    { id: 3, defaultVersion: false },
  ],
  files: [{ name: 'a' }, { name: 'b' }] as object[],
  markers: {} as Record<string, object>,
}
type Change = Partial<typeof stored>

const [milling, packing] = stored.stages as [object, object]
const stage = (sequenceOrderNumber: number, values: object) => ({ hints: '', ...values, sequenceOrderNumber })
/** Another entry may have its place by now. */
const isNew = { id: undefined, sequenceOrderNumber: undefined }
const versions = (chosen: number) => stored.versions.map(({ id }) => ({ id, defaultVersion: id === chosen }))
const washing = { name: 'Washing', hints: 'Cold', type: 'TEMPORAL' }
const marker = (lat: number) => ({ 7: { id: '7', lat } })

/** Merges both changes, and gives what differs from the stored record, and the conflicts by field and entry. */
function mergeChanges(
  own: Change,
  others: Change,
  options: Parameters<typeof merge<typeof stored>>[3] = {},
  sent: Known<typeof stored>['sent'] = [],
) {
  const conflicts: string[] = []
  const tell = ({ fields, entry }: Conflict) => conflicts.push([...fields, entry].filter(Boolean).join(': '))
  const draft = { ...snapshotOf(stored), ...own }
  // What the server answers are always other objects.
  const now = structuredClone({ ...stored, ...others })
  const merged = merge({ read: stored, sent }, draft, now, { tell, ...options })
  return { merged, conflicts: [...new Set(conflicts)] }
}

it.each<[string, Change, Change, Change, string[]?]>([
  ['other fields', { name: 'Mine' }, { serialNumber: 'S1' }, { name: 'Mine', serialNumber: 'S1' }],
  ['the same to the same', { name: 'Ours ' }, { name: 'Ours' }, { name: 'Ours ' }],
  ['what was typed and deleted again', { serialNumber: '' }, { serialNumber: 'S1' }, { serialNumber: 'S1' }],
  ['a field', { name: 'Mine' }, { name: 'Theirs' }, { name: 'Mine' }, ['name']],
  ['a date, which the server stores as a number', { until: new Date(1) }, { until: 2 }, { until: 2 }],
  ['parts of an object', { texts: { en: 'Own', it: 'Piano' } }, { texts: { en: 'Plan' } }, { texts: { en: 'Own' } }],
  ['a choice', { item: { id: 2 } }, { item: { id: 3 } }, { item: { id: 2 } }, ['item']],
  ['a choice, while others changed the first one', { item: { id: 2 } }, { item: { id: 1, name: 'Press 2' } }, { item: { id: 2 } }],
  ['to the same choice, of which one knows more', { item: { id: 2 } }, { item: { id: 2, leaf: true } }, { item: { id: 2, leaf: true } }],
  [
    'to the same new word',
    { family: { id: null, description: 'A' } },
    { family: { id: 4, description: 'A' } },
    { family: { id: 4, description: 'A' } },
  ],
  [
    'different entries',
    { stages: [milling, { ...packing, hints: 'Mine' }] },
    { stages: [{ ...milling, hints: 'Theirs' }, packing] },
    {
      stages: [
        { ...milling, hints: 'Theirs' },
        { ...packing, hints: 'Mine' },
      ],
    },
  ],
  [
    'a field of an entry',
    { stages: [{ ...milling, hints: 'Mine' }, packing] },
    { stages: [{ ...milling, hints: 'Theirs' }, packing] },
    { stages: [{ ...milling, hints: 'Mine' }, packing] },
    ['stages: Milling'],
  ],
  [
    'a list by adding to it',
    { stages: [milling, packing, stage(3, { name: 'Own' })] },
    { stages: [milling, packing, stage(3, { id: 3, name: 'Theirs' })] },
    { stages: [milling, packing, stage(3, { id: 3, name: 'Theirs' }), stage(3, { name: 'Own' })] },
  ],
  [
    'the order, while others took out an entry and put one between',
    { stages: [packing, milling, stage(3, { name: 'Own' })] },
    { stages: [milling, stage(2, { id: 3, name: 'Theirs' }), { ...packing, sequenceOrderNumber: 3 }] },
    {
      stages: [
        // Stages are numbered when they are sent.
        stage(2, { id: 3, name: 'Theirs' }),
        { ...packing, sequenceOrderNumber: 3 },
        milling,
        stage(3, { name: 'Own' }),
      ],
    },
  ],
  [
    'an entry that the others have deleted',
    { stages: [milling, { ...packing, hints: 'Mine' }] },
    { stages: [milling] },
    { stages: [milling, { ...packing, ...isNew, hints: 'Mine' }] },
    ['stages: Packing'],
  ],
  [
    'an entry that is deleted here',
    { stages: [milling] },
    { stages: [milling, { ...packing, hints: 'Theirs' }] },
    { stages: [milling] },
    ['stages: Packing'],
  ],
  ['a person who is taken out here', { operators: [] }, { operators: [{ user: { id: 7 }, time: 5 }] }, { operators: [] }],
  [
    'people',
    { operators: [{ user: { id: 7, surname: 'Sow' }, time: 9 }] },
    { operators: [...stored.operators, { user: { id: 8 }, time: 3 }] },
    {
      operators: [
        { user: { id: 7, surname: 'Sow' }, time: 9 },
        { user: { id: 8 }, time: 3 },
      ],
    },
  ],
  [
    'words, and typed one that the other has added too',
    {
      tags: [
        { id: null, description: 'Belt' },
        { id: null, description: 'Oil' },
      ],
    },
    { tags: [...stored.tags, { id: 7, description: 'Belt' }] },
    {
      tags: [
        { id: 7, description: 'Belt' },
        { id: null, description: 'Oil' },
      ],
    },
  ],
  [
    'the same word in capital letters',
    { tags: [...stored.tags, { id: null, description: 'BELT ' }] },
    { tags: [...stored.tags, { id: 7, description: 'Belt' }] },
    { tags: [...stored.tags, { id: 7, description: 'Belt' }] },
  ],
  [
    'a list by adding an entry that is still empty',
    { emails: [...stored.emails, { address: '' }] },
    { name: 'Theirs', emails: [{ address: 'a', preferred: true }] },
    {
      name: 'Theirs',
      emails: [{ address: 'a', preferred: true }, { address: '' }],
    },
  ],
  [
    'a list that the server leaves out when it is empty',
    { files: [{ name: 'a' }] },
    { name: 'Theirs', files: undefined },
    { name: 'Theirs', files: [{ name: 'a' }] },
  ],
  ['codes', { images: ['b', 'c'] }, { images: ['a', 'b', 'd'] }, { images: ['b', 'd', 'c'] }],
  ['a list without ids', { files: [] }, { files: stored.files.slice(1) }, { files: [] }, ['files']],
  ['the one of which there is one', { versions: versions(2) }, { versions: versions(3) }, { versions: versions(2) }, ['versions']],
  [
    'a list with a preferred entry: emptied here, replaced there',
    { emails: [] },
    { emails: [{ address: 'c', preferred: true }] },
    { emails: [{ address: 'c', preferred: true }] },
  ],
  [
    'the one of which there is one, when both candidates are gone',
    { versions: versions(2).slice(1) },
    { versions: versions(1).filter(({ id }) => id !== 2) },
    { versions: versions(3).slice(2) },
  ],
  [
    'the one of which there is one, and something else',
    { versions: versions(2) },
    { name: 'Theirs' },
    { name: 'Theirs', versions: versions(2) },
  ],
  [
    'a list without ids by taking out a part, while others do nothing',
    { files: [{ name: 'a' }] },
    { name: 'Theirs' },
    { name: 'Theirs', files: [{ name: 'a' }] },
  ],
  ['a map by placing the same marker', { markers: marker(1) }, { markers: marker(2) }, { markers: marker(1) }, ['markers: 7: lat']],
])('merges what both have changed: %s', (_, own, others, expected, clashes = []) => {
  const { merged, conflicts } = mergeChanges(own, others)
  expect([merged, conflicts]).toEqual([{ ...stored, ...expected }, clashes])
  // The value of the others is there to be looked at, with all that doesn't clash.
  if (clashes.length) expect(mergeChanges(own, others, { givesWay: true }).merged).toMatchObject(others)
})

const phones = (...numbers: number[]) => numbers.map(number => ({ number, preferred: number === 1 }))
const sensors = (...places: number[]) => places.map(place => ({ id: place, sequenceOrderNumber: place }))
const people = (...ids: number[]) => ids.map(id => ({ id }))

it.each<[string, object, object]>([
  ['the preferred phone is removed, and no other one is preferred', { phoneNumbers: phones(1, 2, 3) }, { phoneNumbers: phones(2, 3) }],
  ['a sensor between others is removed', { sensors: sensors(1, 2, 3) }, { sensors: sensors(1, 3) }],
  ['people are put in another order', { users: people(1, 2) }, { users: people(2, 1) }],
  ['a word is written in another way', { tags: [{ id: 1, description: 'belt' }] }, { tags: [{ id: null, description: 'Belt' }] }],
])('leaves what nobody else has changed as the form shows it: %s', (_, read, own) => {
  expect(merge({ read }, own, structuredClone(read))).toEqual(own)
})

it.each<[string, object[], object[]]>([
  ['phoneNumbers', phones(1, 2, 3), phones(2, 3)],
  ['points', [{ id: 1, preferred: true }], [1, 2].map(id => ({ id, preferred: true }))],
])('takes over whom others prefer, be it nobody or several: %s', (name, before, after) => {
  const read = { name: 'Adele', [name]: before }
  expect(merge({ read }, { ...read, name: 'Ada' }, { ...read, [name]: after })).toEqual({ name: 'Ada', [name]: after })
})

it('writes into the objects that a form holds, also in a list without ids', () => {
  const draft = snapshotOf({ files: [{ name: 'a' }] })
  const [file] = draft.files
  mergeInto(draft, { read: snapshotOf(draft) }, { files: [{ name: 'b' }, { name: 'c' }] })
  expect(draft.files).toEqual([{ name: 'b' }, { name: 'c' }])
  expect(draft.files[0]).toBe(file)
})

it('leaves two preferred phones of older data alone, also after one of them was saved', () => {
  const read = { phoneNumbers: [1, 2].map(number => ({ number, notes: '', preferred: true })) }
  const record = { phoneNumbers: read.phoneNumbers.map(phone => ({ ...phone, notes: 'Ring twice' })) }
  expect(merge({ read, sent: [{ record, from: read }] }, record, structuredClone(record))).toEqual(record)
})

/** Phones as they are changed in a form: its entries are those that were read. */
const changed = (read: ReturnType<typeof phones>, numbers: number[], preferred?: number) =>
  snapshotOf(read)
    .filter(({ number }) => numbers.includes(number))
    .map(phone => Object.assign(phone, { preferred: phone.number === preferred }))

it.each<[string, number[], number | undefined, number[], number | undefined]>([
  ['here', [2, 3], undefined, [1, 2, 3], 3],
  ['there', [1, 2, 3], 3, [2, 3], undefined],
])('keeps the preferred phone that one has chosen while the other has removed the former one: %s', (_, mine, own, theirs, now) => {
  const tell = vi.fn()
  const read = phones(1, 2, 3)
  const there = structuredClone(changed(read, theirs, now))
  const merged = merge({ read: { phoneNumbers: read } }, { phoneNumbers: changed(read, mine, own) }, { phoneNumbers: there }, { tell })
  expect(merged.phoneNumbers).toEqual([2, 3].map(number => ({ number, preferred: number === 3 })))
  expect(tell).not.toHaveBeenCalled()
})

it('tells two entries of one text apart when others have removed one of them', () => {
  const tell = vi.fn()
  const read = { emails: twoOf('a', 'b') }
  const own = snapshotOf(read)
  own.emails[1]!.notes = 'c'
  expect(merge({ read }, own, { emails: twoOf('b') }, { tell })).toEqual({ emails: twoOf('c') })
  expect(tell).not.toHaveBeenCalled()
})

/** What was sent without a response, on the stored record. */
const sent = (change: Change) => [{ record: { ...snapshotOf(stored), ...change }, from: snapshotOf(stored) }]
const own = stage(3, washing)
const twoOf = (...notes: string[]) => notes.map(note => ({ address: 'x', notes: note }))
const ownStored = stage(3, { id: 9, ...washing })
const ownEmail = { address: 'c', preferred: false }
const preferredOf = (chosen: string) => ['a', 'b', 'c'].map(address => ({ address, preferred: address === chosen }))
const reordered = [{ ...packing, sequenceOrderNumber: 1 }, { ...milling, sequenceOrderNumber: 2 }, ownStored]

it.each<[string, Change, Change, Change, Change, string[]?]>([
  ['a field, corrected since', { name: 'Pmup' }, { name: 'Pump 2' }, { name: 'Pmup' }, { name: 'Pump 2' }],
  ['a field, written back', { name: 'Pmup' }, {}, { name: 'Pmup' }, {}],
  ['a field, while others changed it', { name: 'Mine' }, { name: 'Mine' }, { name: 'Theirs' }, { name: 'Mine' }, ['name']],
  [
    'a new word, corrected since',
    { family: { id: null, description: 'A' } },
    { family: { id: null, description: 'B' } },
    { family: { id: 4, description: 'A' } },
    { family: { id: null, description: 'B' } },
  ],
  [
    'an entry',
    { stages: [milling, packing, own] },
    { stages: [milling, packing, own] },
    { stages: [milling, packing, ownStored] },
    { stages: [milling, packing, ownStored] },
  ],
  [
    'an entry, while others changed the order',
    { stages: [milling, packing, own] },
    { stages: [milling, packing, own] },
    { stages: reordered },
    { stages: reordered },
  ],
  [
    'an entry that others have made the preferred one',
    { emails: [...stored.emails, ownEmail] },
    { emails: [...stored.emails, ownEmail] },
    { emails: preferredOf('c') },
    { emails: preferredOf('c') },
  ],
  [
    'two of one name in a list without ids, one of them corrected since',
    { emails: twoOf('a', 'b') },
    { emails: twoOf('a', 'c') },
    { emails: twoOf('a', 'b') },
    { emails: twoOf('a', 'c') },
  ],
  ['an entry, taken back', { stages: [milling, packing, own] }, {}, { stages: [milling, packing, ownStored] }, {}],
  ['a deletion, taken back', { stages: [milling] }, {}, { stages: [milling] }, { stages: [milling, { ...packing, ...isNew }] }],
  [
    'an entry that others seem to have changed: it is replaced, after asking',
    { stages: [milling, packing, own] },
    { stages: [milling, packing, own] },
    { stages: [milling, packing, { ...ownStored, name: 'Drying' }] },
    { stages: [milling, packing, ownStored] },
    ['stages: Washing'],
  ],
  [
    'an entry, taken back, while others have added one that is like it',
    { stages: [milling, packing, own] },
    {},
    { stages: [milling, packing, { ...ownStored, name: 'Drying' }] },
    { stages: [milling, packing, { ...ownStored, name: 'Drying' }] },
  ],
])('knows what it has sent without a response: %s', (_, before, now, current, expected, clashes = []) => {
  const { merged, conflicts } = mergeChanges(now, current, {}, sent(before))
  expect([merged, conflicts]).toEqual([{ ...stored, ...expected }, clashes])
})

it('keeps measured values in their places, also if the server gives them ids only now', () => {
  const valuesOf = (...values: (number | null)[]) => ({ values: values.map((value): object => ({ value })) })
  const read = valuesOf(null, null, null)
  const draft = snapshotOf(read)
  Object.assign(draft.values[0]!, { value: 40.1 })
  const record = snapshotOf(draft)
  Object.assign(draft.values[1]!, { value: 40.2 })
  const now = { values: valuesOf(40.1, null, 50).values.map((entry, id) => ({ id, ...entry })) }
  expect(merge({ read, sent: [{ record, from: read }] }, draft, now)).toMatchObject(valuesOf(40.1, 40.2, 50))
  expect(merge({ read }, draft, now)).toMatchObject(valuesOf(40.1, 40.2, 50))
})

it('leaves fields that depend on each other as one of both has them', () => {
  const together = ['name', 'item', 'texts'] as const
  expect(mergeChanges({ name: 'Mine', images: [] }, { serialNumber: 'S1' }, { together }).merged).toMatchObject({
    name: 'Mine',
    serialNumber: 'S1',
  })
  const { merged, conflicts } = mergeChanges({ name: 'Mine' }, { item: null, texts: {} }, { together })
  expect([merged, conflicts]).toEqual([{ ...stored, name: 'Mine' }, ['name', 'item', 'texts']])
})

it.each<[string, unknown, unknown, boolean]>([
  ['empty and missing values', { a: '', b: [], c: null }, {}, true],
  ['texts with spaces around them', ' a', 'a ', true],
  ['a date and its number', new Date(5), 5, true],
  ['no and nothing', false, undefined, false],
  ['zero and nothing', 0, undefined, false],
  ['a list in another order', ['a', 'b'], ['b', 'a'], false],
])('compares %s', (_, one, other, expected) => {
  expect([isSame(one, other), isSame(other, one)]).toEqual([expected, expected])
})

it.each<[string, object, boolean]>([
  [
    'it has more to tell',
    {
      id: 1,
      name: 'Plan',
      item: { id: 1, name: 'Press' },
      tags: [
        { id: 2, description: 'B' },
        { id: 3, description: 'A' },
      ],
      values: [{ value: 5 }],
    },
    true,
  ],
  ['another item', { name: 'Plan', item: { id: 2 } }, false],
  [
    'one tag more',
    {
      name: 'Plan',
      item: { id: 1 },
      tags: [
        { id: 3, description: 'A' },
        { id: 2, description: 'B' },
        { id: 4, description: 'C' },
      ],
      values: [{ value: 5 }],
    },
    false,
  ],
  [
    'the values in other places',
    {
      name: 'Plan',
      item: { id: 1 },
      tags: [
        { id: 3, description: 'A' },
        { id: 2, description: 'B' },
      ],
      values: [{ value: null }, { value: 5 }],
    },
    false,
  ],
])('tells whether a stored record holds all of a new one: %s', (_, record, expected) => {
  const fresh = {
    name: 'Plan ',
    notes: '',
    item: { id: 1 },
    tags: [
      { id: null, description: 'A' },
      { id: null, description: 'B' },
    ],
    values: [{ value: 5 }, { value: null }],
  }
  expect(holds(record, fresh)).toBe(expected)
})
