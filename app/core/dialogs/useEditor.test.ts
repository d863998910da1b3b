import { describe, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { t, type TextKey } from '../texts/translationsService'
import { shownContent } from './shownContent'
import { useEditor } from './useEditor'

it('works on a copy, and keeps it when the server refuses', async () => {
  const record = { name: 'Ann', tags: ['a'] }
  const send = vi
    .fn((draft: typeof record) => Promise.resolve(draft.name))
    .mockRejectedValueOnce(new ServerError(400, { message: 'Taken' }))
  const done = vi.fn()
  const editor = useEditor(record, send, done)

  editor.draft.name = 'Ben'
  editor.draft.tags.push('b')
  await Promise.all([editor.save(), editor.save()])
  expect(send).toHaveBeenCalledOnce()
  expect([editor.refusal?.message, editor.saving, editor.draft.name, record]).toEqual(['Taken', false, 'Ben', { name: 'Ann', tags: ['a'] }])

  await editor.save()
  expect(done).toHaveBeenCalledExactlyOnceWith('Ben')
  expect(editor.refusal).toBeUndefined()
})

it('sends what was changed here on top of the record as it stands by then', async () => {
  const send = vi.fn((draft: object) => Promise.resolve(draft))
  const reread = vi.fn().mockRejectedValueOnce(new ServerError(-1)).mockResolvedValue({ name: 'Ann', floor: 2 })
  const editor = useEditor<{ name: string; floor: number }, object>({ name: 'Ann', floor: 1 }, send, () => {}, { reread })

  editor.draft.name = 'Ben'
  await editor.save()
  // Nothing was sent yet.
  expect([editor.refusal?.message, send.mock.calls]).toEqual([t('generic_error'), []])
  await editor.save()
  expect(send).toHaveBeenCalledExactlyOnceWith({ name: 'Ben', floor: 2 })
})

it.each([
  ['no longer exists', () => Promise.reject(new ServerError(404, { message: 'No such record' }))],
  ['has left its list', () => Promise.resolve(undefined)],
])('keeps what was typed when the record %s', async (_, reread) => {
  const send = vi.fn()
  const editor = useEditor({ name: 'Ann' }, send, () => {}, { reread })
  editor.draft.name = 'Ben'
  await editor.save()
  expect([editor.refusal?.message, editor.draft.name, send.mock.calls]).toEqual([t('deleted_meanwhile'), 'Ben', []])
})

it.each([
  [true, 'maybe_saved'],
  [false, 'no_internet_connection'],
] as const)('knows whether anything was sent: with a network %s', async (onLine, text) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
  const editor = useEditor(
    {},
    () => Promise.reject(new ServerError(-1)),
    () => {},
  )
  await editor.save()
  expect(editor.refusal?.message).toBe(t(text))
  vi.restoreAllMocks()
})

it('lets any other error through to the log', async () => {
  const editor = useEditor(
    {},
    () => Promise.reject(new TypeError('a fault')),
    () => {},
  )
  await expect(editor.save()).rejects.toThrow('a fault')
  expect(editor.saving).toBe(false)
})

it.each([
  ['{"a":1}', { json: '{\n  "a": 1\n}' }],
  [[1], { json: '[\n  1\n]' }],
  ['0', { text: '0' }],
  ['null', { text: 'null' }],
  ['Line 3 has stopped', { text: 'Line 3 has stopped' }],
  [undefined, { text: '' }],
])('shows %o as data or as text', (content, shown) => {
  expect(shownContent(content)).toEqual(shown)
})

interface Plan {
  name: string
  stages: object[]
  readers: object[]
  documents: object[]
  tags: object[]
}
const plan: Plan = {
  name: 'Shaft',
  stages: [{ id: 1, name: 'Milling' }],
  readers: [{ id: 5, name: 'Ann' }],
  documents: [],
  tags: [{ id: 6, description: 'Steel' }],
}

/** Fake server: assigns ids to new entries, reuses the id of a known tag, and adds fields to referenced records. */
function planServer(stored: Plan) {
  let latest = 100
  const words = new Map<string, number>([['Steel', 6]])
  const wordId = (word: string) => words.get(word) ?? words.set(word, ++latest).get(word)!
  const kept = <Entry extends object>(entry: Entry) => ({ ...entry, id: (entry as { id?: number }).id ?? ++latest })
  return {
    read: () => Promise.resolve(structuredClone(stored)),
    store(sent: Plan) {
      const { stages, readers, documents, tags, ...plain } = JSON.parse(JSON.stringify(sent)) as Plan
      stored = {
        ...plain,
        documents: documents.map(kept),
        readers: readers.map(reader => ({ ...reader, email: 'a@b' })),
        stages: stages.map(stage => ({ ...kept(stage), category: { id: 3, deletable: true } })),
        tags: tags.map(tag => {
          const { id, description } = tag as { id: number | null; description: string }
          return id === null
            ? { id: wordId(description), description }
            : { id, description: [...words].find(([, known]) => known === id)![0] }
        }),
      }
      return Promise.resolve(stored)
    },
    get stored() {
      return stored
    },
  }
}

describe.each([true, false])('after an answer that was lost, with the change stored: %s', hasArrived => {
  const washing = () => ({ name: 'Washing', category: { id: 3, deletable: false } })
  it.each<[string, (draft: Plan) => void, (draft: Plan) => void, Partial<Record<keyof Plan, unknown>>]>([
    ['nothing more', draft => draft.stages.push(washing()), () => {}, { stages: [{ name: 'Milling' }, { name: 'Washing' }] }],
    [
      'a new entry’s name',
      draft => draft.stages.push(washing()),
      draft => Object.assign(draft.stages[1]!, { name: 'Drying' }),
      { stages: [{ name: 'Milling' }, { name: 'Drying' }] },
    ],
    [
      'a name in languages',
      draft => draft.documents.push({ name: { en: 'Plam' } }),
      draft => Object.assign(draft.documents[0]!, { name: { en: 'Plan' } }),
      { documents: [{ name: { en: 'Plan' } }] },
    ],
    [
      'one of two that are alike',
      draft => draft.documents.push({ name: { en: 'A' } }, { name: { en: 'A' } }),
      draft => Object.assign(draft.documents[1]!, { name: { en: 'B' } }),
      { documents: [{ name: { en: 'A' } }, { name: { en: 'B' } }] },
    ],
    [
      'a choice taken back',
      draft => draft.readers.push({ id: 7, name: 'Ben' }),
      draft => draft.readers.pop(),
      { readers: [{ name: 'Ann' }] },
    ],
    ['a field written back', draft => (draft.name = 'Axle'), draft => (draft.name = 'Shaft'), { name: 'Shaft' }],
    [
      'a word corrected',
      draft => draft.tags.push({ id: null, description: 'Gaskte' }),
      draft => (draft.tags[1] = { id: null, description: 'Gasket' }),
      { tags: [{ description: 'Steel' }, { description: 'Gasket' }] },
    ],
    [
      'an entry taken out and added again',
      draft => draft.stages.pop(),
      draft => draft.stages.push({ name: 'Milling' }),
      { stages: [{ name: 'Milling' }] },
    ],
  ])('the server ends up with what the form shows: %s', async (_, change, changeAgain, shown) => {
    const server = planServer(plan)
    const done = vi.fn()
    let losses = 2
    const editor = useEditor(
      plan,
      async draft => {
        if (hasArrived || !losses) await server.store(draft)
        if (losses-- > 0) throw new ServerError(-1)
        return true
      },
      done,
      { reread: server.read },
    )
    change(editor.draft)
    await editor.save()
    changeAgain(editor.draft)
    await editor.save()
    expect(done).not.toHaveBeenCalled()
    await editor.save()
    expect([editor.refusal, done.mock.calls]).toEqual([undefined, [[true]]])
    expect(server.stored).toMatchObject(shown)
  })
})

it.each<[string, { older?: number[]; hasArrived?: boolean; meanwhile?: number[] }, TextKey[], number[]]>([
  ['finds it', { hasArrived: true }, ['saved_once'], [5]],
  ['finds it beside one of somebody else', { hasArrived: true, meanwhile: [7] }, ['saved_once'], [5, 7]],
  ['stores it although the same was there before', { older: [5] }, ['saved_once'], [5, 5]],
  ['asks to check when there is another one like it, and then stores it', { meanwhile: [7] }, ['saved_once', 'maybe_saved'], [7, 5]],
])('after a new record’s answer was lost, %s', async (_, { older = [], hasArrived = false, meanwhile = [] }, told, quantities) => {
  const stored = older.map((quantity, id) => ({ id, name: 'Pump', quantity }))
  const store = (quantity: number) => stored[stored.push({ id: stored.length, name: 'Pump', quantity }) - 1]!
  const done = vi.fn()
  let isLost = true
  const editor = useEditor(
    { name: 'Pump', quantity: 5 },
    ({ quantity }) => {
      if (!isLost) return Promise.resolve(store(quantity))
      isLost = false
      if (hasArrived) store(quantity)
      return Promise.reject(new ServerError(-1))
    },
    done,
    { findLike: ({ name }) => Promise.resolve(stored.filter(other => other.name === name)) },
  )

  const refusals: unknown[] = []
  await editor.save()
  meanwhile.forEach(store)
  while (editor.refusal) {
    refusals.push(editor.refusal.message)
    await editor.save()
  }
  expect(refusals).toEqual(told.map(key => t(key)))
  expect(stored.map(({ quantity }) => quantity)).toEqual(quantities)
  expect(done).toHaveBeenCalledExactlyOnceWith(stored.findLast(({ quantity }) => quantity === 5))
})
