/*
 * Drives the state of the start dialog without rendering it and checks what it sends, what `done`
 * receives and which toasts appear. One hoisted object stands in for three service modules, and
 * `beforeEach` gives it default answers that a test overrides. `begin` chooses a template and
 * flushes the promises, so that the proposal and its editor exist; after that a test can select a
 * SKU, mark picks and save. The later tests cover saves whose response is refused or lost.
 */
import type { Sku } from '@/items/records'
import type { NewProductionInstance } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { toasts } from '@/core/toasts/toasts'
import { useStart } from './useStart'

/**
 * `never` is assignable to every type, so a plain number passes for any kind of id.
 */
const id = (value: unknown) => value as never
/**
 * Factories of `vi.mock` run before the imports, so the object that they return has to be hoisted
 * too. As all three modules share it, one loop can reset their calls.
 */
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
// Every code is found as product 1 with 9 pieces in warehouse 2. That warehouse comes back as
// `warehouseSourceId` in the expected movements.
vi.mock('../../wrh/WrhWarehousesService', () => ({
  searchProducts: (_: object, { code }: { code: string }) =>
    Promise.resolve({ results: [{ id: 1, code, productQuantity: [{ warehouse: { id: 2 }, qty: 9 }] }] }),
}))
// Only `t` is replaced, by one that returns the key, so the toasts can be compared without any
// language.
vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))
vi.mock('@/core/session/authUserUtils', () => ({
  isModuleActiveForUser: () => true,
}))

/**
 * The single property gives SKU limits with `propertyId` 1 something to change. Warehouse 3 is the
 * destination of the expected movements.
 */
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
/**
 * Used for a response that never arrived: status -1 and no body, so there is no code to tell what
 * happened.
 */
const lost = new ServerError(-1)

beforeEach(() => {
  // The array is shared with the module that shows toasts, so it is emptied in place and not
  // replaced.
  toasts.length = 0
  // A reset also drops queued `Once` answers of the previous test, and the defaults as well, which
  // therefore have to be set after it.
  for (const call of Object.values(server)) call.mockReset()
  server.getNewInstance.mockResolvedValue(proposal)
  server.getLineById.mockResolvedValue({ currentProductionInstance: null })
  server.getSkuAssociaitonsValues.mockResolvedValue({ properties: [] })
  // The part's code contains the SKU's name, which lets a test tell whose materials are shown.
  server.getSkuById.mockImplementation((name: string) =>
    Promise.resolve({ bom: { items: [{ product: { code: `part of ${name}` }, quantity: 1 }] } }),
  )
})

/** A promise that the test resolves later. */
function late<Answer>() {
  // The promise runs its callback synchronously, so `answer` is set before the function returns,
  // although the compiler can't see that.
  let answer!: (value: Answer) => void
  return { promise: new Promise<Answer>(resolve => (answer = resolve)), answer }
}

/**
 * Without the flush `proposal.value` would still be empty, as the proposal is loaded
 * asynchronously.
 */
async function begin(done = vi.fn()) {
  const start = useStart({ id: id(7) }, done)
  start.choose(template('A'))
  await flushPromises()
  return { start, done, editor: start.proposal.value!.editor }
}

it('ignores the response for a template that was removed while loading', async () => {
  const first = late<NewProductionInstance>()
  // Only the request for template A is held back. The one for B gets the default proposal, named
  // 'Valve', so 'Late' would show up only if the old answer won.
  server.getNewInstance.mockReturnValueOnce(first.promise)
  const start = useStart({ id: id(7) }, vi.fn())
  start.choose(template('A'))
  await flushPromises()
  start.clearTemplate()
  start.choose(template('B'))
  await flushPromises()
  first.answer({ ...proposal, name: 'Late' })
  await flushPromises()
  expect([start.template!.name, start.proposal.value!.editor.draft.name]).toEqual(['B', 'Valve'])
})

it('uses limits and materials of the selected SKU, whichever response arrives last', async () => {
  const { start, editor } = await begin()
  const limits = late<object>()
  const materials = late<object>()
  server.getSkuAssociaitonsValues.mockReturnValueOnce(limits.promise)
  server.getSkuById.mockReturnValueOnce(materials.promise)
  // The two queued answers go to 'first', while 'second' gets the defaults: no limits and the
  // material 'part of second'. When the held answers arrive, limit 5 and the part 'wrong' must not
  // appear.
  for (const name of ['first', 'second']) {
    // Not awaited, as the selection of 'first' can't finish before its limits are answered further
    // down.
    void start.selectSku(sku(name))
    await flushPromises()
  }
  limits.answer({ properties: [{ propertyId: 1, limitInferior: 5, limitSuperior: 6 }] })
  materials.answer({ bom: { items: [{ product: { code: 'wrong' }, quantity: 1 }] } })
  await flushPromises()
  expect(editor.draft.properties[0]!.limitInferior).toBeNull()
  expect(start.materials.value!.map(({ item }) => item.product.code)).toEqual(['part of second'])

  // Without a SKU there is nothing to load, so the materials become undefined instead of keeping
  // the former list.
  void start.selectSku(null)
  await flushPromises()
  expect([editor.draft.sku, start.materials.value]).toEqual([null, undefined])
})

it('removes the limits of the former SKU even if loading the next ones fails', async () => {
  const { start, editor } = await begin()
  const limit = () => editor.draft.properties[0]!.limitInferior
  const properties = [{ propertyId: 1, limitInferior: 5, limitSuperior: 6 }]
  server.getSkuAssociaitonsValues.mockResolvedValueOnce({ properties }).mockRejectedValueOnce(lost)
  await start.selectSku(sku('first'))
  expect(limit()).toBe(5)
  // Not awaited yet: the old limit has to be gone as soon as the call returns, before the request
  // has failed.
  const taken = start.selectSku(sku('second'))
  expect(limit()).toBeNull()
  // This would throw if the failed request rejected the selection, so it also checks that
  // `selectSku` resolves.
  await taken
  expect(limit()).toBeNull()
})

const started = { id: 50, startTime: 1000 }
/**
 * A movement as the server lists it, equal to what the test books: 4 pieces of product 1 from
 * warehouse 2 to 3.
 */
const pick = { type: 'OUT', qty: 4, product: { id: 1 }, warehouseSource: { id: 2 }, warehouseDestination: { id: 3 } }

// `booked` is what the server lists when asked for movements after a failure; undefined makes that
// request fail too. A movement of 3 pieces instead of 4 doesn't count as the one sent, so that row
// expects 'materials_not_moved'.
it.each<[what: string, failure: ServerError | undefined, booked: object[] | undefined, told: string[]]>([
  ['moves them', undefined, [], []],
  [
    'shows why they could not be moved',
    new ServerError(400, { message: 'Check it.', violationReport: { products: ['Row 1: none.'] } }),
    [],
    ['materials_not_moved Check it. Row 1: none.'],
  ],
  ['shows nothing when only the response was lost', lost, [pick], []],
  ['tells that they were not moved', lost, [{ ...pick, qty: 3 }], ['materials_not_moved']],
  ['says that they may have been moved when that is unknown', lost, undefined, ['materials_maybe_moved']],
])('starts with materials, and %s', async (_, failure, booked, told) => {
  const { start, done, editor } = await begin()
  void start.selectSku(sku('S'))
  await flushPromises()
  // Picks 4 of the 9 pieces by changing the loaded materials in place, since `finish` reads them
  // from there when the start succeeds.
  Object.assign(start.materials.value![0]!.products[0]!.picks[0]!, { isPicked: true, qty: 4 })
  server.startNewInstance.mockResolvedValue(started)
  if (failure) server.prodMovements.mockRejectedValue(failure)
  server.getMovements.mockImplementation(() => (booked ? Promise.resolve({ results: booked }) : Promise.reject(lost)))
  await editor.save()
  // Exactly one booking may be sent, even after a lost response, as a second one could move the
  // materials twice. Its id and timestamp come from the started production.
  expect(server.prodMovements.mock.calls).toMatchObject([
    [50, [{ qty: 4, warehouseSourceId: 2, warehouseDestinationId: 3, movementTimestamp: 1000 }]],
  ])
  // Holds for each row: a booking that fails doesn't undo the start or keep the dialog from
  // finishing.
  expect(done).toHaveBeenCalledWith(started)
  expect(toasts.map(({ text }) => text)).toEqual(told)
})

const idle = { currentProductionInstance: null }
/**
 * Repeats the proposal's values, so it looks like the user's own start unless `rest` changes
 * something. Both it and the draft lack a SKU, which `findRunning` accepts as equal.
 */
const running = (rest: object = {}) => ({ currentProductionInstance: { ...proposal, id: 51, startTime: 9000, ...rest } })

// `line` holds what runs on the line before and after the failed start, and `tries` how many saves
// it takes until `done` is called. Without an `answer`, `done` has to be called with undefined.
it.each<[what: string, fault: ServerError, line: [before: object, after: object], answer: object | undefined, tries: number]>([
  ['starts again what was refused', refusal(5), [idle, idle], started, 2],
  ['starts again what never arrived', lost, [idle, idle], started, 2],
  ['goes on at once with what runs already', lost, [idle, running()], { id: 51 }, 1],
  ['leaves what somebody else has started', lost, [idle, running({ sku: { id: 9 } })], undefined, 2],
  ['leaves what somebody else has started with other values', lost, [idle, running({ properties: [] })], undefined, 2],
  ['leaves what ran before', lost, [running(), running()], undefined, 2],
])('after a failure %s', async (_, fault, [before, after], answer, tries) => {
  const { done, editor } = await begin()
  // The first look at the line gets `before`, later ones `after`. Only a production that is
  // missing in the first can be the user's own.
  server.getLineById.mockResolvedValueOnce(before).mockResolvedValue(after)
  server.startNewInstance.mockRejectedValueOnce(fault)
  // Applies from the second start on, as the queued failure is used up first. Code 126 says that
  // somebody else was faster.
  server.startNewInstance.mockImplementation(() => (answer ? Promise.resolve(answer) : Promise.reject(refusal(126))))
  for (let left = tries; left > 0; left--) {
    // Checked before each save, so with two tries the first, failed save must not have finished
    // the dialog.
    expect(done).not.toHaveBeenCalled()
    await editor.save()
  }
  expect(done.mock.calls).toEqual([[answer && expect.objectContaining(answer)]])
  expect(server.startNewInstance).toHaveBeenCalledTimes(tries)
})

it('books the materials of a start whose response was lost', async () => {
  const { start, editor } = await begin()
  void start.selectSku(sku('S'))
  await flushPromises()
  Object.assign(start.materials.value![0]!.products[0]!.picks[0]!, { isPicked: true, qty: 4 })
  // The production found needs SKU 'S', because `findRunning` drops one with another SKU. Its id
  // 51 and start time 9000 have to appear in the booking, as the start itself never gave an
  // answer.
  server.getLineById.mockResolvedValueOnce(idle).mockResolvedValue(running({ sku: { id: 'S' } }))
  server.startNewInstance.mockRejectedValue(lost)
  await editor.save()
  expect(server.prodMovements.mock.calls).toMatchObject([[51, [{ qty: 4, movementTimestamp: 9000 }]]])
})
