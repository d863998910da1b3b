import type { Sku } from '@/items/records'
import type { NewProductionInstance } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { toasts } from '@/core/toasts/toasts'
import { useStart } from './useStart'

const id = (value: unknown) => value as never
const server = vi.hoisted(() => ({
  getNewInstance: vi.fn(),
  startNewInstance: vi.fn(),
  getLineById: vi.fn(),
  prodMovements: vi.fn(),
  getMovements: vi.fn(),
  getSkuAssociaitonsValues: vi.fn(),
  getSkuById: vi.fn(),
}))
vi.mock('../ProductionService', () => server)
vi.mock('../PrdTemplatesService', () => server)
vi.mock('@/items/sku/SkuService', () => server)
vi.mock('../../wrh/WrhWarehousesService', () => ({
  searchProducts: (_: object, { code }: { code: string }) =>
    Promise.resolve({ results: [{ id: 1, code, productQuantity: [{ warehouse: { id: 2 }, qty: 9 }] }] }),
}))
vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))
vi.mock('@/core/session/authUserUtils', () => ({
  isModuleActiveForUser: () => true,
  isYou: ({ vrkId }: { vrkId: string }) => vrkId === 'me',
}))

const proposal = {
  name: 'Valve',
  processOrder: '',
  theoreticalSpeed: 1,
  conversionFactor: 1,
  sku: null,
  rawMaterialsWarehouse: { id: 3 },
  properties: [{ id: 1, templateId: 1, limitInferior: null, limitSuperior: null, values: [] }],
  stages: [],
} as unknown as NewProductionInstance
const template = (name: string) => ({ id: name, name }) as unknown as ProductionTemplate
const sku = (name: string) => ({ id: name, code: name, lineAssociations: [] }) as unknown as Sku
const refusal = (code: number, status = 400) => new ServerError(status, { code, message: 'No.' })
const lost = new ServerError(-1)

beforeEach(() => {
  toasts.length = 0
  for (const call of Object.values(server)) call.mockReset()
  server.getNewInstance.mockResolvedValue(proposal)
  server.getSkuAssociaitonsValues.mockResolvedValue({ properties: [] })
  server.getSkuById.mockImplementation((name: string) =>
    Promise.resolve({ bom: { items: [{ product: { code: `part of ${name}` }, quantity: 1 }] } }),
  )
})

/** Answers later, when it is told to. */
function late<Answer>() {
  let answer!: (value: Answer) => void
  return { promise: new Promise<Answer>(resolve => (answer = resolve)), answer }
}

async function begin(done = vi.fn()) {
  const start = useStart({ id: id(7) }, done)
  start.choose(template('A'))
  await flushPromises()
  return { start, done, editor: start.proposal!.value!.editor }
}

it('shows nothing of a template that was given up while it was loading', async () => {
  const first = late<NewProductionInstance>()
  server.getNewInstance.mockReturnValueOnce(first.promise)
  const start = useStart({ id: id(7) }, vi.fn())
  start.choose(template('A'))
  start.giveUp()
  start.choose(template('B'))
  await flushPromises()
  first.answer({ ...proposal, name: 'Late' })
  await flushPromises()
  expect([start.template!.name, start.proposal!.value!.editor.draft.name]).toEqual(['B', 'Valve'])
})

it('takes limits and materials of the SKU that is chosen, whichever answers last', async () => {
  const { start, editor } = await begin()
  const limits = late<object>()
  const materials = late<object>()
  server.getSkuAssociaitonsValues.mockReturnValueOnce(limits.promise)
  server.getSkuById.mockReturnValueOnce(materials.promise)
  void start.takeSku(sku('first'))
  void start.takeSku(sku('second'))
  await flushPromises()
  limits.answer({ properties: [{ propertyId: 1, limitInferior: 5, limitSuperior: 6 }] })
  materials.answer({ bom: { items: [{ product: { code: 'wrong' }, quantity: 1 }] } })
  await flushPromises()
  expect(editor.draft.properties[0]!.limitInferior).toBeNull()
  expect(start.materials!.value!.map(({ item }) => item.product.code)).toEqual(['part of second'])

  void start.takeSku(null)
  expect([editor.draft.sku, start.materials]).toEqual([null, undefined])
})

it("lets the limits of a SKU go with it, also when those of the next one can't be had", async () => {
  const { start, editor } = await begin()
  const limit = () => editor.draft.properties[0]!.limitInferior
  const properties = [{ propertyId: 1, limitInferior: 5, limitSuperior: 6 }]
  server.getSkuAssociaitonsValues.mockResolvedValueOnce({ properties }).mockRejectedValueOnce(lost)
  await start.takeSku(sku('first'))
  expect(limit()).toBe(5)
  const taken = start.takeSku(sku('second'))
  expect(limit()).toBeNull()
  await taken
  expect(limit()).toBeNull()
})

const started = { id: 50, startTime: 1000 }

it.each<[what: string, booking: () => Promise<unknown>, booked: number, told: string[]]>([
  ['moves them', () => Promise.resolve(), 0, []],
  [
    'tells that they were gone',
    () => Promise.reject(new ServerError(400, { message: 'Check it.', violationReport: { products: ['Row 1: none.'] } })),
    0,
    ['materials_not_moved Check it. Row 1: none.'],
  ],
  ['tells that nobody knows of them', () => Promise.reject(lost), 0, ['materials_not_moved']],
  ['is calm when only the answer was lost', () => Promise.reject(lost), 1, []],
])('starts with materials, and %s', async (_, booking, booked, told) => {
  const { start, done, editor } = await begin()
  void start.takeSku(sku('S'))
  await flushPromises()
  Object.assign(start.materials!.value![0]!.products[0]!.picks[0]!, { isPicked: true, qty: 4 })
  server.startNewInstance.mockResolvedValue(started)
  server.prodMovements.mockImplementation(booking)
  server.getMovements.mockResolvedValue({ results: Array(booked).fill({}) })
  await editor.save()
  expect(server.prodMovements.mock.calls).toMatchObject([
    [50, [{ qty: 4, warehouseSourceId: 2, warehouseDestinationId: 3, movementTimestamp: 1000 }]],
  ])
  expect(done).toHaveBeenCalledWith(started)
  expect(toasts.map(({ text }) => text)).toEqual(told)
})

const running = (rest: object) => ({
  currentProductionInstance: { ...proposal, id: 51, users: [{ vrkId: 'me' }], startTime: 9000, now: 9000, ...rest },
})

it.each<[what: string, fault: ServerError, line: object, answer: object | undefined, posts: number]>([
  ['starts again what was refused', refusal(5), { currentProductionInstance: null }, started, 2],
  ['starts again what never arrived', lost, { currentProductionInstance: null }, started, 2],
  ['goes on with what runs already', lost, running({}), { id: 51 }, 1],
  ['leaves what somebody else has started', lost, running({ sku: { id: 9 } }), undefined, 2],
  ['leaves what somebody else has started with other values', lost, running({ properties: [] }), undefined, 2],
  ['leaves what ran before', lost, running({ startTime: 0, now: 3_600_000 }), undefined, 2],
])('after a failure %s', async (_, fault, line, answer, posts) => {
  const { done, editor } = await begin()
  server.startNewInstance.mockRejectedValueOnce(fault)
  await editor.save()
  expect([done.mock.calls.length, editor.refusal]).toEqual([0, expect.anything()])
  server.getLineById.mockResolvedValue(line)
  server.startNewInstance.mockImplementation(() => (answer ? Promise.resolve(answer) : Promise.reject(refusal(126))))
  await editor.save()
  expect(done.mock.calls).toEqual([[answer && expect.objectContaining(answer)]])
  expect(server.startNewInstance).toHaveBeenCalledTimes(posts)
})
