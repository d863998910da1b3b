/*
 * Drives useEditor with stubbed send, reread, find and done functions, and checks shownContent
 * with a small table. A test typically changes editor.draft, awaits editor.save() and compares
 * editor.refusal, the draft and what the stubs received. A save that meets a ServerError still
 * resolves, so the tests read the refusal instead of catching, and save again to stand for the
 * next press of the button. Records under test live in closures that both send and reread use,
 * which lets a test change the draft or lose an answer in the middle of a save. Further rounds
 * depend on pauses of 1000 ms, so several tests run on fake timers.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { findNew } from '../forms/findNew'
import { ServerError } from '../server/server'
import { loadTexts, startTexts, t, type TextKey } from '../texts/translationsService'
import { shownContent } from './shownContent'
import { type Editor, useEditor } from './useEditor'

beforeAll(async () => {
  // The texts must be there before the first test, because refusals are compared with the result
  // of t for the same key.
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

it('works on a copy, and keeps it when the server refuses', async () => {
  const record = { name: 'Ann', tags: ['a'] }
  // Only the first call is refused; later calls fall through to the function and resolve with the
  // name.
  const send = vi
    .fn((draft: typeof record) => Promise.resolve(draft.name))
    .mockRejectedValueOnce(new ServerError(400, { message: 'Taken' }))
  const done = vi.fn()
  const editor = useEditor(record, send, done)

  editor.draft.name = 'Ben'
  editor.draft.tags.push('b')
  // The first call sets saving before it awaits anything, so the second returns at once and send
  // runs only once.
  await Promise.all([editor.save(), editor.save()])
  expect(send).toHaveBeenCalledOnce()
  // A body with a message becomes the refusal as it is. The record still has one tag after the
  // push, which shows that the nested array was copied too.
  expect([editor.refusal?.message, editor.saving, editor.draft.name, record]).toEqual(['Taken', false, 'Ben', { name: 'Ann', tags: ['a'] }])

  await editor.save()
  expect(done).toHaveBeenCalledExactlyOnceWith('Ben')
  expect(editor.refusal).toBeUndefined()
})

it('sends what was changed here on top of the record as it stands by then', async () => {
  const send = vi.fn((draft: object) => Promise.resolve(draft))
  // The first reading fails like a lost connection, the later ones show that someone else has
  // raised floor from 1 to 2.
  const reread = vi.fn().mockRejectedValueOnce(new ServerError(-1)).mockResolvedValue({ name: 'Ann', floor: 2 })
  const editor = useEditor<{ name: string; floor: number }, object>({ name: 'Ann', floor: 1 }, send, () => {}, { reread })

  editor.draft.name = 'Ben'
  // The reading comes before the sending, so its failure is told as generic_error and not as
  // saved_once, which would suggest that something may have been stored.
  await editor.save()
  // Nothing was sent yet.
  expect([editor.refusal?.message, send.mock.calls]).toEqual([t('generic_error'), []])
  await editor.save()
  // Only name differs from the record that was read at first, so name comes from the draft and
  // floor from the second reading.
  expect(send).toHaveBeenCalledExactlyOnceWith({ name: 'Ben', floor: 2 })
})

// A 404 and an answer of undefined take the same way through update, so the user gets
// deleted_meanwhile in both cases and not the server's own message.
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

// The columns are the request named in the error, whether the browser is online, the options and
// the expected text. Without reread or find, only a DELETE request or isRepeatable makes the
// message promise that pressing again does no harm.
it.each([
  ['a lost one', 'POST requests', true, {}, 'maybe_saved'],
  ['one that was never sent', 'POST requests', false, {}, 'no_internet_connection'],
  ['a deletion', 'DELETE requests/5', true, {}, 'saved_once'],
  ['what may be sent twice', 'POST target', true, { isRepeatable: true }, 'saved_once'],
] as const)('tells whether a request can be repeated: %s', async (_, request, onLine, options, text) => {
  // The state is read before sending. If it is false then, a failure with -1 counts as never sent.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
  const editor = useEditor(
    {},
    () => Promise.reject(new ServerError(-1, undefined, request)),
    () => {},
    options,
  )
  await editor.save()
  expect(editor.refusal?.message).toBe(t(text))
  // Takes the spy off navigator.onLine, so that the following tests see the real value again.
  vi.restoreAllMocks()
})

it('lets any other error through to the log', async () => {
  const editor = useEditor(
    {},
    () => Promise.reject(new TypeError('a fault')),
    () => {},
  )
  // Only a ServerError becomes a refusal. Other errors reject the promise of save, yet saving is
  // reset, so the form can be used again.
  await expect(editor.save()).rejects.toThrow('a fault')
  expect(editor.saving).toBe(false)
})

// The strings 0 and null are valid JSON too, but are expected as plain text; an object or array is
// expected indented by two spaces, and undefined as an empty text.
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

/**
 * Entries are typed loosely, because new ones have no id, a new tag has the id null, and stored
 * ones carry fields that the form didn't send.
 */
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
  // New ids start at 101, clear of those that the plan and the cases use.
  let latest = 100
  const words = new Map<string, number>([['Steel', 6]])
  // The same word gets the same id each time: Gaskte becomes 101 when it first arrives and stays
  // 101 when it is sent again.
  const wordId = (word: string) => words.get(word) ?? words.set(word, ++latest).get(word)!
  // An entry without an id gets a new one at each sending, so a repeated draft comes back with
  // other ids than before.
  const kept = <Entry extends object>(entry: Entry) => ({ ...entry, id: (entry as { id?: number }).id ?? ++latest })
  return {
    // The clone keeps the editor from sharing objects with the server.
    read: () => Promise.resolve(structuredClone(stored)),
    store(sent: Plan) {
      // The round trip through JSON detaches the stored plan from the draft, as a real request
      // would.
      const { stages, readers, documents, tags, ...plain } = JSON.parse(JSON.stringify(sent)) as Plan
      // The whole plan is replaced, so an entry that is missing in the draft is gone from the
      // store.
      stored = {
        ...plain,
        documents: documents.map(kept),
        readers: readers.map(reader => ({ ...reader, email: 'a@b' })),
        stages: stages.map(stage => ({ ...kept(stage), category: { id: 3, deletable: true } })),
        tags: tags.map(tag => {
          // A tag with an id gets the word known for that id, whatever description was sent. If
          // Gaskte was stored as 101, sending 101 with Gasket would bring Gaskte back; a
          // correction needs the id null.
          const { id, description } = tag as { id: number | null; description: string }
          return id === null
            ? { id: wordId(description), description }
            : { id, description: [...words].find(([, known]) => known === id)![0] }
        }),
      }
      return Promise.resolve(stored)
    },
    // A getter, since store assigns a new object each time and a plain property would keep showing
    // the first one.
    get stored() {
      return stored
    },
  }
}

describe.each([true, false])('after an answer that was lost, with the change stored: %s', hasArrived => {
  // A function, so that each case adds an object of its own. The server answers with deletable
  // true, so what is read back differs from what was sent without anyone having changed it.
  const washing = () => ({ name: 'Washing', category: { id: 3, deletable: false } })
  // Each row holds the change before the first save, the change after the lost answer, and the
  // part of the plan that must be stored in the end.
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
        // With two losses, the first two calls throw, and store the draft only if hasArrived is
        // set; the third stores it in either case and answers.
        if (hasArrived || !losses) await server.store(draft)
        if (losses-- > 0) throw new ServerError(-1)
        return true
      },
      done,
      { reread: server.read },
    )
    change(editor.draft)
    await editor.save()
    expect([editor.refusal?.message, done.mock.calls]).toEqual([t('saved_once'), []])
    changeAgain(editor.draft)
    // The number of presses varies: a save that finds its draft stored sends it again at once and
    // can use up both losses, while one that doesn't find it gives up after one.
    while (editor.refusal) await editor.save()
    expect(done).toHaveBeenCalledExactlyOnceWith(true)
    // Ids, email and category may be extra, but lists must agree in length, so an entry stored
    // twice fails here.
    expect(server.stored).toMatchObject(shown)
  })
})

it('saves what is corrected meanwhile in a further round, and closes after it', async () => {
  let stored = { name: 'Ann', floor: 1 }
  const editor: Editor<typeof stored> = useEditor(
    stored,
    draft => {
      stored = { ...draft }
      // Changes the draft while its earlier version is on the way. The condition holds in the
      // first round only, otherwise the saving would go on.
      if (draft.name === 'Bne') editor.draft.name = 'Ben'
      // With reread and without find, a draft may be sent again, so the form stays open to changes
      // during the save.
      expect(editor.isInDoubt).toBe(false)
      return Promise.resolve(draft.name)
    },
    name => expect([name, stored]).toEqual(['Ben', { name: 'Ben', floor: 1 }]),
    { reread: () => Promise.resolve(stored) },
  )
  editor.draft.name = 'Bne'
  // Runs on real timers and takes about two seconds: the first pause notices the change to Ben,
  // the second finds it at rest.
  await editor.save()
  expect([editor.refusal, stored.name]).toEqual([undefined, 'Ben'])
})

it('keeps a space that is typed while the record is read', async () => {
  let stored = { name: 'Feed' }
  // May name editor before its declaration, because it is first called during the save.
  const type = (text: string) => (editor.draft.name += text)
  const editor: Editor<typeof stored> = useEditor(
    stored,
    draft => {
      if (draft.name === 'Feed') type('pump')
      return Promise.resolve((stored = draft))
    },
    () => {},
    {
      reread() {
        // The space comes after the press but before the sending, so the first round still sends
        // Feed. Were the draft overwritten by what was read, the result would lack the space.
        if (editor.draft.name === 'Feed') type(' ')
        return Promise.resolve(stored)
      },
    },
  )
  await editor.save()
  expect(stored.name).toBe('Feed pump')
})

it('waits with the further round until the user has paused and the form is valid', async () => {
  // Must come before save, which starts its first pause at once.
  vi.useFakeTimers()
  const sent: string[] = []
  const editor: Editor<{ name: string }> = useEditor(
    { name: 'Ann' },
    ({ name }) => {
      sent.push(name)
      if (name === 'Bne') editor.draft.name = ''
      return Promise.resolve(name)
    },
    () => {},
    { reread: () => Promise.resolve({ name: sent.at(-1) ?? 'Ann' }) },
  )
  editor.draft.name = 'Bne'
  const saved = editor.save(() => editor.draft.name !== '')
  // Each step of 900 ms is shorter than a pause, so no intermediate text is seen twice. Ben is
  // typed at 3600 ms, noticed at 4000 and found unchanged at 5000, within the 3000 ms that follow.
  for (const typed of ['', 'B', 'Be', 'Ben']) {
    await vi.advanceTimersByTimeAsync(900)
    editor.draft.name = typed
  }
  await vi.advanceTimersByTimeAsync(3000)
  await saved
  vi.useRealTimers()
  expect(sent).toEqual(['Bne', 'Ben'])
})

it('waits for a name that is still looked up, and saves it too', async () => {
  vi.useFakeTimers()
  const send = vi.fn((draft: { name: string }) => Promise.resolve(draft))
  const editor = useEditor({ name: 'Ann' }, send, () => {}, { reread: () => Promise.resolve({ name: 'Ann' }) })
  let isKnown = false
  // The first round sends the draft as it stands at the press without asking isValid; the answer
  // false only holds back the end of the save and any further round.
  const saved = editor.save(() => isKnown)
  await vi.advanceTimersByTimeAsync(3000)
  expect(editor.saving).toBe(true)
  Object.assign(editor.draft, { name: 'Ben' })
  isKnown = true
  await vi.advanceTimersByTimeAsync(3000)
  await saved
  vi.useRealTimers()
  expect(send).toHaveBeenLastCalledWith({ name: 'Ben' })
})

it('ends with the last version that was at rest when the user closes a form while he types', async () => {
  vi.useFakeTimers()
  let stored = { name: 'Ann' }
  const editor: Editor<typeof stored> = useEditor(
    stored,
    draft => Promise.resolve((stored = draft)),
    () => {},
    { reread: () => Promise.resolve(stored) },
  )
  editor.draft.name = 'Ben'
  let isOpen = true
  // False means not yet and keeps the save waiting; undefined means closed and makes it put the
  // last version at rest back into the draft.
  const saved = editor.save(() => (isOpen ? editor.draft.name !== 'Bert' : undefined))
  for (const typed of ['B', 'Be', 'Ber', 'Bert']) {
    editor.draft.name = typed
    await vi.advanceTimersByTimeAsync(900)
  }
  // Be and Ber were valid but never at rest, and Bert is invalid. The pause that ends at 4000 ms
  // finds the form closed and resets the draft to Ben.
  isOpen = false
  await vi.advanceTimersByTimeAsync(5000)
  await saved
  vi.useRealTimers()
  expect(stored.name).toBe('Ben')
})

it('ends with what was saved when the user closes a form that he has made invalid meanwhile', async () => {
  const done = vi.fn()
  const editor: Editor<{ name: string }> = useEditor(
    { name: 'Ann' },
    ({ name }) => {
      editor.draft.name = ''
      return Promise.resolve(name)
    },
    done,
    { reread: () => Promise.resolve({ name: 'Ann' }) },
  )
  editor.draft.name = 'Ben'
  // Closed from the start, so after one pause the emptied name is reset to Ben, which is already
  // stored, and no further round is needed.
  await editor.save(() => undefined)
  expect(done).toHaveBeenCalledExactlyOnceWith('Ben')
})

it('tells of a clash, shows what the others have written, and then saves its own', async () => {
  const record = { name: 'Pump', since: 1, until: 2, notes: '' }
  const send = vi.fn((draft: typeof record) => Promise.resolve(draft))
  const editor = useEditor(record, send, () => {}, {
    reread: () => Promise.resolve({ name: 'Theirs', since: 5, until: 6, notes: 'Theirs' }),
    together: ['since', 'until'],
  })
  Object.assign(editor.draft, { name: 'Mine', until: 3 })
  await editor.save()
  // The clash is found before anything is sent. Since is reported although the user changed only
  // until, because the two count as one value.
  expect([Object.keys(editor.refusal!.violationReport!), send.mock.calls]).toEqual([['Since', 'Until', 'Name'], []])
  // The pair is taken whole from the user. Merged singly it would give since 5 and until 3. Notes
  // was changed only by the others, so theirs stays.
  const own = { name: 'Mine', since: 1, until: 3, notes: 'Theirs' }
  expect(editor.draft).toEqual(own)
  editor.refusal!.swap!()
  expect(editor.draft).toEqual({ name: 'Theirs', since: 5, until: 6, notes: 'Theirs' })
  // The second swap brings the user's version back. The next save compares with what was read
  // last, so the same foreign values are no clash any more.
  editor.refusal!.swap!()
  await editor.save()
  expect(send).toHaveBeenCalledExactlyOnceWith(own)
})

describe('a new record, which must not be created twice', () => {
  interface Pump {
    id?: number
    name: string
    quantity: number
  }
  /** Each call of `send` and `search` meets the next of its fates. */
  function newPump(fates: ('stored' | 'answer lost' | 'lost')[], searches: (ServerError | undefined)[] = [], older: number[] = []) {
    // Older pumps have the same name, so a search by name finds them too and only the id tells
    // them from the new one.
    const stored: Pump[] = older.map((quantity, id) => ({ id, name: 'Pump', quantity }))
    const done = vi.fn()
    // The id is the length before the push, and push returns the length after it, so the entry
    // just added is returned.
    const store = (pump: Pump) => stored[stored.push({ ...pump, id: stored.length }) - 1]!
    const editor: Editor<Pump> = useEditor<Pump, Pump>(
      { name: 'Pump', quantity: 5 },
      pump => {
        expect(editor.isInDoubt).toBe(true)
        // A lost request stores nothing; a lost answer stores the pump and rejects all the same.
        // Both look alike to the editor.
        const fate = fates.shift()
        const saved = fate === 'lost' ? undefined : store(pump)
        return saved && fate === 'stored' ? Promise.resolve(saved) : Promise.reject(new ServerError(-1))
      },
      done,
      {
        find: findNew(({ name }) => {
          // An undefined entry, or the end of the list, lets the search succeed. The first search
          // precedes the first sending, so an error in first place hits that one.
          const failure = searches.shift()
          return failure ? Promise.reject(failure) : Promise.resolve(stored.filter(pump => pump.name === name))
        }),
      },
    )
    return { editor, done, stored, store, quantities: () => stored.map(({ quantity }) => quantity) }
  }
  const lost = new ServerError(-1)

  // Each row gives the arguments of newPump, the refusals in their order and the quantities stored
  // in the end. In the fourth row the searches after the lost answer and at the second press fail,
  // which gives saved_once twice; the third press finds the pump without sending it.
  it.each<[string, Parameters<typeof newPump>, TextKey[], number[]]>([
    ['is found by itself when only the answer was lost', [['answer lost']], [], [5]],
    ['is found beside the same one from before', [['answer lost'], [], [5]], [], [5, 5]],
    ['is stored by the next try when the first was lost', [['lost', 'stored'], [], [5]], ['saved_once'], [5, 5]],
    ['waits until the look-up succeeds', [['answer lost'], [undefined, lost, lost]], ['saved_once', 'saved_once'], [5]],
    ['is not sent when the first look-up fails', [['stored'], [lost]], ['generic_error'], [5]],
    ['is sent all the same when one may not look it up', [['lost', 'stored'], [new ServerError(403, {})]], ['maybe_saved'], [5]],
  ])('%s', async (_, given, told, quantities) => {
    const { editor, done, stored, quantities: inStore } = newPump(...given)
    const refusals: unknown[] = []
    await editor.save()
    while (editor.refusal) {
      refusals.push(editor.refusal.message)
      await editor.save()
    }
    expect([refusals, inStore()]).toEqual([told.map(key => t(key)), quantities])
    // Where an older pump with quantity 5 exists, this proves that done got the new one, as their
    // ids differ.
    expect(done).toHaveBeenCalledExactlyOnceWith(stored.at(-1))
  })

  it('can’t be changed until its fate is known, nor when it turns up later', async () => {
    // The search before sending succeeds and the one after the loss fails, so the fate stays
    // unknown. At the second press the searches work again and find nothing, which unlocks the
    // draft.
    const { editor, store, quantities } = newPump(['lost', 'lost'], [undefined, lost])
    await editor.save()
    expect(editor.isInDoubt).toBe(true)
    await editor.save()
    expect([editor.isInDoubt, editor.refusal?.message]).toEqual([false, t('saved_once')])
    // The request thought lost arrives late. Sending quantity 6 now would create a second pump, so
    // the save is refused and the store keeps only 5.
    store({ name: 'Pump', quantity: 5 })
    editor.draft.quantity = 6
    await editor.save()
    expect([editor.refusal?.message, quantities()]).toEqual([t('saved_before_change'), [5]])
  })

  it('is not sent again when only what follows has failed', async () => {
    const { editor, done, quantities } = newPump(['stored'])
    // Sending succeeds and done fails. The answer is kept and the draft stays locked, so the next
    // save calls done again without sending; otherwise the store would hold two pumps.
    done.mockRejectedValueOnce(new ServerError(400, { message: 'Empty' }))
    await editor.save()
    expect([editor.refusal?.message, editor.isInDoubt]).toEqual(['Empty', true])
    await editor.save()
    expect([editor.refusal, done.mock.calls.length, quantities()]).toEqual([undefined, 2, [5]])
  })
})
