import { beforeAll, expect, it } from 'vitest'
import { loadTexts, startTexts } from '../texts/translationsService'
import { joinMeanwhile, type Refusal } from './joinMeanwhile'

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

const record = {
  name: 'Pump',
  serialNumber: null as string | null,
  link: 'a',
  until: new Date(1),
  item: { id: 1, name: 'Press' },
  stages: [
    { id: 1, name: 'Milling', hints: '' },
    { id: 2, name: 'Packing', hints: '' },
  ],
  emails: [
    { address: 'a', preferred: true },
    { address: 'b', preferred: false },
    { address: 'c', preferred: false },
  ],
}
type Change = Partial<typeof record>
const stages = (first: object, ...others: object[]) => [{ ...record.stages[0]!, ...first }, ...others] as typeof record.stages
const preferring = (chosen: string) => record.emails.map(({ address }) => ({ address, preferred: address === chosen }))

function refusalOf(save: () => unknown): Refusal | undefined {
  try {
    save()
  } catch (error) {
    return (error as { body: Refusal }).body
  }
}

it.each<[string, Change, Change, string[]]>([
  ['other fields', { name: 'Mine' }, { serialNumber: 'S1' }, []],
  ['the same to the same', { name: 'Ours' }, { name: 'Ours' }, []],
  ['what was typed and deleted again', { serialNumber: '' }, { serialNumber: 'S1' }, []],
  ['a field that no text names', { link: 'b' }, { link: 'c' }, ['Other informations']],
  ['a field', { name: 'Mine', serialNumber: 'S1' }, { name: 'Theirs', serialNumber: 'S2' }, ['Name', 'Serial number']],
  ['a date', { until: new Date(2) }, { until: new Date(3) }, ['Until']],
  ['what was chosen', { item: { id: 2, name: 'Oven' } }, { item: { id: 3, name: 'Lathe' } }, ['Item']],
  [
    'to the same choice, of which one knows more',
    { item: { id: 2, name: 'Oven' } },
    { item: { id: 2, name: 'Oven', leaf: true } as typeof record.item },
    [],
  ],
  [
    'different entries',
    { stages: stages({}, { ...record.stages[1]!, hints: 'Mine' }) },
    { stages: stages({ hints: 'Theirs' }, record.stages[1]!) },
    [],
  ],
  [
    'an entry',
    { stages: stages({ hints: 'Mine' }, record.stages[1]!) },
    { stages: stages({ hints: 'Theirs' }, record.stages[1]!) },
    ['Stages: Milling'],
  ],
  ['an entry that is gone', { stages: stages({}, { ...record.stages[1]!, hints: 'Mine' }) }, { stages: stages({}) }, ['Stages: Packing']],
  ['the one that is preferred', { emails: preferring('b') }, { emails: preferring('c') }, ['Email']],
])('tells by name where both have changed %s, and then gives way', (_, own, others, names) => {
  const join = joinMeanwhile(record)
  const [draft, current] = [
    { ...record, ...own },
    { ...record, ...others },
  ]
  const refusal = refusalOf(() => join(draft, current))
  expect(Object.keys(refusal?.violationReport ?? {})).toEqual(names)
  expect(refusalOf(() => join(draft, current))).toBeUndefined()
  if (names.length)
    expect(join(draft, current)).toMatchObject(own.stages ? { stages: own.stages.map(({ name, hints }) => ({ name, hints })) } : own)
})

it('tells again only of what is news, and never of what one has sent oneself', () => {
  const join = joinMeanwhile(record)
  const mine = { ...record, name: 'Mine' }
  const named = (name: string) => ({ ...record, name })
  expect(['Theirs', 'Theirs', 'Other', 'Other'].map(name => Boolean(refusalOf(() => join(mine, named(name)))))).toEqual([
    true,
    false,
    true,
    false,
  ])
  expect(refusalOf(() => join(named('Corrected'), mine, [mine]))).toBeUndefined()
})

it.each([
  ['', 0],
  [' after an answer that was lost', 1],
])("shows what the others have written, and one's own again%s", (_, losses) => {
  const draft = { ...record, name: 'Mine', serialNumber: 'S1' }
  const sent = Array.from({ length: losses }, () => ({ ...draft }))
  const current = { ...record, name: 'Theirs' }
  const join = joinMeanwhile(record)
  const { swap } = refusalOf(() => join(draft, current, sent))!
  swap!()
  expect(join(draft, current, sent)).toMatchObject({ name: 'Theirs', serialNumber: 'S1' })
  swap!()
  expect(join(draft, current, sent)).toMatchObject({ name: 'Mine', serialNumber: 'S1' })
})
