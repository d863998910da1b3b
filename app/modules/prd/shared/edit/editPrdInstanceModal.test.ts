/*
 * Checks what the edit functions send and return, without showing a dialog. Since `openDialog` is
 * mocked, the tests take `save` and `reread` from the arguments it was called with and run them
 * directly or through `useEditor`, down to a stubbed `fetch`.
 */
import type { StageInstance } from '../../records'
import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { useEditor } from '@/core/dialogs/useEditor'
import { appConfig } from '@/core/settings'
import * as modal from './editPrdInstanceModal'

vi.mock('@/core/dialogs/dialogs')
const fetched = vi.fn<typeof fetch>(() => Promise.resolve(new Response('{"id":7}')))
vi.stubGlobal('fetch', fetched)
appConfig.serverPath = 'https://server'

const id = 7 as never
const property = (value: string | null) => ({ id: 5, name: 'Torque', values: [{ value }] })
const stageWith = (value: string | null) => ({ id: 71, notes: '', properties: [property(value)] })
/**
 * With null, this is the record as the user opened it; with '25', it is what the server holds
 * after somebody else has entered a value.
 */
const recordWith = (value: string | null) => ({ id, notes: '', properties: [property(value)], stages: [stageWith(value)] })
const stage = stageWith(null) as unknown as StageInstance
const record = recordWith(null) as never

it.each<[sent: string, open: () => unknown, former: object]>([
  ['productionInstances/7', () => modal.editProduction(record), recordWith(null)],
  ['productionInstances/7/stages/71', () => modal.editStage(id, stage), stageWith(null)],
])('saves a note at %s without overwriting values saved meanwhile', async (sent, open, former) => {
  // The test reads the first call of `openDialog`, which would otherwise be that of the previous
  // case.
  vi.clearAllMocks()
  // Creates a response for each call, because a body can be read only once and saving takes more
  // than one request.
  fetched.mockImplementation(() => Promise.resolve(Response.json(recordWith('25'))))
  open()
  const { save, reread } = vi.mocked(openDialog).mock.calls[0]![1] as Record<'save' | 'reread', () => Promise<object>>
  const editor = useEditor(former, save, saved => expect(saved).toMatchObject({ id: 7 }), { reread })
  Object.assign(editor.draft, { notes: 'Checked' })
  await editor.save()
  const [address, { method, body }] = fetched.mock.lastCall as [string, { method: string; body: string }]
  expect(`${method} ${address}`).toBe(`PUT https://server/vorkanta-production/v1/${sent}`)
  // The draft still had null for the value, but only the notes were edited, so the value 25 from
  // rereading is kept.
  expect(JSON.parse(body)).toMatchObject({ notes: 'Checked', properties: [{ values: [{ value: '25' }] }] })
})

it('completes a saved stage whose empty lists the server omits', async () => {
  vi.clearAllMocks()
  // The answer has no lists at all, yet the saved stage must have empty ones.
  fetched.mockImplementation(() => Promise.resolve(new Response('{"id":7}')))
  void modal.editStage(id, stage)
  const { save } = vi.mocked(openDialog).mock.calls[0]![1] as { save: (edited: object) => Promise<StageInstance> }
  expect(await save(stage)).toMatchObject({ properties: [], breaks: [], noteList: [] })
})
