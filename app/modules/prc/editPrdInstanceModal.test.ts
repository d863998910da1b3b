/*
 * Checks that saving a note in an editor sends the values the server holds by then, not the nulls
 * with which the editor was opened. The dialog is mocked, so the test takes `save` and `reread`
 * from the arguments of `openDialog` and runs them through the real `useEditor`.
 */
import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { useEditor } from '@/core/dialogs/useEditor'
import { appConfig } from '@/core/settings'
import * as modal from './editPrdInstanceModal'

vi.mock('@/core/dialogs/dialogs')
appConfig.serverPath = 'https://server'

const property = (value: string | null) => ({ id: 5, name: 'Torque', values: [{ value }] })
const stage = (value: string | null) => ({ id: 71, notes: '', properties: [property(value)] })
const record = (value: string | null) => ({ id: 7, notes: '', properties: [property(value)], stages: [stage(value)] })
const id = 7 as never

it.each<[sent: string, open: () => unknown, former: object]>([
  ['productionOrders/7', () => modal.editOrder(record(null) as never), record(null)],
  ['subProductions/7', () => modal.editSubProduction(record(null) as never), record(null)],
  ['subProductions/7/stages/71', () => modal.editSubStage(id, stage(null) as never), stage(null)],
])('saves a note at %s without overwriting values saved meanwhile', async (sent, open, former) => {
  // Builds a new response for each call, as a body can be read only once.
  const fetched = vi.fn<typeof fetch>(() => Promise.resolve(Response.json(record('25'))))
  vi.stubGlobal('fetch', fetched)
  // Without this, `calls[0]` below would still be the dialog of the first case.
  vi.clearAllMocks()
  open()
  const { save, reread } = vi.mocked(openDialog).mock.calls[0]![1] as Record<'save' | 'reread', () => Promise<object>>
  const editor = useEditor(former, save, () => {}, { reread })
  Object.assign(editor.draft, { notes: 'Checked' })
  await editor.save()
  const [address, { method, body }] = fetched.mock.lastCall as [string, { method: string; body: string }]
  expect(`${method} ${address}`).toBe(`PUT https://server/vorkanta-production-order/v1/${sent}`)
  // The note comes from the draft, the '25' only from the reread.
  expect(JSON.parse(body)).toMatchObject({ notes: 'Checked', properties: [{ values: [{ value: '25' }] }] })
})
