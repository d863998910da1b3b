import { expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { shownContent } from './shownContent'
import { useEditor } from './useEditor'

it('works on a copy, and keeps it when the server refuses', async () => {
  const record = { name: 'Ann', tags: ['a'] }
  const send = vi.fn((draft: typeof record) => Promise.resolve(draft.name)).mockRejectedValueOnce(new ServerError(400, { message: 'Taken' }))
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
  const editor = useEditor<{ name: string, floor: number }, object>({ name: 'Ann', floor: 1 }, send, () => {}, { reread })

  editor.draft.name = 'Ben'
  await editor.save()
  // Nothing can have been saved yet.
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

it.each([[true, 'maybe_saved'], [false, 'no_internet_connection']] as const)('knows whether anything was sent: with a network %s', async (onLine, text) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
  const editor = useEditor({}, () => Promise.reject(new ServerError(-1)), () => {})
  await editor.save()
  expect(editor.refusal?.message).toBe(t(text))
  vi.restoreAllMocks()
})

it('lets any other error through to the log', async () => {
  const editor = useEditor({}, () => Promise.reject(new TypeError('a fault')), () => {})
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
