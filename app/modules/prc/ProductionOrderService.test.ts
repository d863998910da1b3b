/*
 * Checks what the services for orders and activities send, and how they complete what they
 * receive. The real request code runs down to `fetch`, which is stubbed for the whole file. Each
 * test first sets the answer, then calls a service and looks at the recorded request or the
 * result.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { appConfig } from '@/core/settings'
import * as PrcActivitiesService from './PrcActivitiesService'
import * as ProductionOrderService from './ProductionOrderService'

const answers = vi.fn<() => unknown>()
/**
 * Creates a new `Response` for each call, because a body can be read only once.
 */
const fetched = vi.fn<typeof fetch>(() => Promise.resolve(Response.json(answers())))
vi.stubGlobal('fetch', fetched)
// Setting this after the imports is early enough, as the services build their addresses when they
// are called.
appConfig.serverPath = 'https://server'
const base = 'https://server/vorkanta-production-order/v1/'
// Clears the recorded calls but keeps the stub's behaviour. Without this, `calls[0]` would still
// be the request of the first test.
beforeEach(() => fetched.mockClear())

/**
 * `never` fits every id type, so the same number can serve as the id of an order and of a
 * sub-production.
 */
const id = 7 as never
const stageId = 71 as never
const empty = { results: [], paginationInfo: { numResults: 0, numPages: 0, firstResult: 0, lastResult: 0 } }

// Leave out `body` where the request must have none. The first row also shows that a list repeats
// its parameter and that an empty search isn't sent.
it.each<[sent: string, ask: () => Promise<unknown>, answer: unknown, body?: object]>([
  [
    'GET productionOrders?status=ACTIVE&status=PAUSED&roleCode=USER.PRD.PRD_MANAGER&pag=1&lim=6',
    () =>
      ProductionOrderService.getOrders({ pag: 1, lim: 6, search: '' }, { status: ['ACTIVE', 'PAUSED'], roleCode: 'USER.PRD.PRD_MANAGER' }),
    empty,
  ],
  ['GET productionOrders/7?shortInfo=true', () => ProductionOrderService.getOrderShortInfoById(id), { id, summary: {} }],
  // The order is no favourite any more.
  ['PUT productionOrders/7/priority', () => ProductionOrderService.favoriteOrder(id, true), {}, { currentPriority: 1 }],
  ['PUT productionOrders/7/priority', () => ProductionOrderService.favoriteOrder(id, false), {}, { currentPriority: 0 }],
  ['POST subProductions/7/stages/71/end', () => ProductionOrderService.endActivityOperator(id, stageId), {}],
  [
    'POST subProductions/7/stages/71/completeOperatorWork',
    () => ProductionOrderService.completeOperatorWork(id, stageId, 'elena' as never),
    {},
    { id: 'elena' },
  ],
  ['POST subProductions/7/nextStage', () => ProductionOrderService.nextStageSubProductionInstance(id, stageId), {}, { stageId }],
  ['POST productionOrders/7/notes', () => ProductionOrderService.saveOrderNote(id, { content: 'Seal' }), { id: 1 }, { content: 'Seal' }],
  ['PUT productionOrders/7/notes/1', () => ProductionOrderService.saveOrderNote(id, { id: 1 as never }), { id: 1 }, { id: 1 }],
  ['GET productionOrderActivities', () => PrcActivitiesService.getActivites(), { assigned: {} }],
])('sends %s', async (sent, ask, answer, body) => {
  answers.mockReturnValue(answer)
  await ask()
  const [address, options] = fetched.mock.calls[0] as [string, { method: string; body?: string }]
  // Replaces only the first space, the one between method and address, so `base` lands in front of
  // the path.
  expect(`${options.method} ${address}`).toBe(sent.replace(' ', ` ${base}`))
  // A request without a body yields `undefined` here, which equals the missing `body` of its row.
  expect(options.body && (JSON.parse(options.body) as unknown)).toEqual(body)
})

it('adds missing lists', async () => {
  answers.mockReturnValue({ id, subProductions: [{ id, stages: [{ id: stageId }], currentStage: null }] })
  expect(await ProductionOrderService.getOrder(id)).toMatchObject({
    tags: [],
    subProductions: [{ documents: [], users: [], stages: [{ operators: [], requestIds: [], breaks: [] }] }],
  })
})
