import type { ProductionLine } from '../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeEach, expect, it, vi } from 'vitest'
import { holds } from '@/core/session/permissions'
import { canUserStartProduction } from '../prdUtils'
import { getTemplates } from '../PrdTemplatesService'
import { getInstances } from '../ProductionService'
import * as startNewProductionModal from '../start/startNewProductionModal'
import LineNoWorkView from './LineNoWorkView.vue'

const remember = vi.fn()
vi.mock('@/core/pages/addressMemory', () => ({ useAddressMemory: () => remember }))
vi.mock('../PrdTemplatesService')
vi.mock('../ProductionService')
vi.mock('../prdUtils')
vi.mock('../start/startNewProductionModal')
vi.mock('@/core/session/permissions')
vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))

const line = {
  id: 7,
  name: 'Press',
  now: 9_000_000,
  noWorkStartTime: 1_800_000,
  sensors: [],
  currentProductionInstance: null,
} as unknown as ProductionLine
const paged = (...results: object[]) =>
  ({ results, paginationInfo: { numResults: 0, numPages: 1, firstResult: 0, lastResult: 0 } }) as never
const reload = vi.fn(() => Promise.resolve())
const show = () => mount(LineNoWorkView, { props: { line, reload }, global: { plugins: [Quasar], mocks: { $t: (key: string) => key } } })

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(canUserStartProduction).mockReturnValue(true)
  vi.mocked(holds).mockReturnValue(false)
  vi.mocked(getTemplates).mockResolvedValue(paged({ id: 1, name: 'Caps' }))
  vi.mocked(getInstances).mockResolvedValue(
    paged(
      { id: 2, name: 'Lids', processOrder: 'PO-2', productMovementsCompleted: false },
      { id: 3, name: 'Rims', processOrder: 'PO-3', productMovementsCompleted: null },
    ),
  )
})

it('offers templates, and removes the ended stage from the address', async () => {
  const view = show()
  await flushPromises()
  expect(remember).toHaveBeenCalledWith({})
  expect(getTemplates).toHaveBeenCalledWith({ pag: 1, lim: 5 }, { itemId: 7, inherited: true, status: ['INSTANTIABLE', 'READ_ONLY'] })
  expect(getInstances).toHaveBeenCalledWith({ pag: 1, lim: 5 }, { itemId: 7 })
  expect(view.text()).toContain('2h ')
  expect(view.findAll('li').map(row => row.find('[aria-label="production_without_manufactured"]').exists())).toEqual([false, true, false])

  // A cancelled start doesn't reload the line.
  const start = () => view.get('[aria-label="start: Caps"]').trigger('click').then(flushPromises)
  await start()
  expect(reload).not.toHaveBeenCalled()
  vi.mocked(startNewProductionModal.open).mockResolvedValue({} as never)
  await start()
  expect(reload).toHaveBeenCalledOnce()
  expect(startNewProductionModal.open).toHaveBeenCalledWith(line, expect.objectContaining({ name: 'Caps' }))
})

it("shows the latest productions even if the user can't start any or the templates fail to load", async () => {
  vi.mocked(canUserStartProduction).mockReturnValue(false)
  vi.mocked(getTemplates).mockRejectedValue(new (await import('@/core/server/server')).ServerError(500))
  const view = show()
  await flushPromises()
  expect(view.findAll('li')).toHaveLength(2)
  expect(view.findAll('button').map(button => button.attributes('aria-label') ?? button.text())).toEqual([
    'reload',
    'open_details: Lids, PO-2',
    'open_details: Rims, PO-3',
  ])
})
