import type { StageInstance } from '../../records'
import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { appConfig } from '@/core/settings'
import * as modal from './editPrdInstanceModal'

vi.mock('@/core/dialogs/dialogs')
const fetched = vi.fn<typeof fetch>(() => Promise.resolve(new Response('{"id":7}')))
vi.stubGlobal('fetch', fetched)
appConfig.serverPath = 'https://server'

const id = 7 as never
const record = { id, properties: [], notes: '' }
const stage = { id: 71, notes: '' } as unknown as StageInstance

it.each<[sent: string, open: () => unknown, changed: object]>([
  ['production/v1/productionInstances/7', () => modal.editProduction(record), record],
  ['production/v1/productionInstances/7/stages/71', () => modal.editStage(id, stage), stage],
])('is saved at %s', async (sent, open, former) => {
  vi.clearAllMocks()
  open()
  const { save } = vi.mocked(openDialog).mock.calls[0]![1] as { save: (edited: object) => Promise<unknown> }
  expect(await save({ ...former, notes: 'Checked' })).toMatchObject({ id: 7 })
  const [address, { method, body }] = fetched.mock.calls[0] as [string, { method: string, body: string }]
  expect(`${method} ${address}`).toBe(`PUT https://server/vorkanta-${sent}`)
  expect(JSON.parse(body)).toEqual({ ...former, notes: 'Checked' })
})

it('takes a saved stage without the lists that the server leaves out when they are empty', async () => {
  vi.clearAllMocks()
  void modal.editStage(id, stage)
  const { save } = vi.mocked(openDialog).mock.calls[0]![1] as { save: (edited: object) => Promise<StageInstance> }
  expect(await save(stage)).toMatchObject({ properties: [], breaks: [], noteList: [] })
})
