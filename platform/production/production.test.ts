// @vitest-environment node
import { expect, it } from 'vitest'
import type { NewProductionInstance, ProductionInstance, ProductionLine, StageInstance } from '../../app/modules/prd/records.ts'
import { lastMeasured } from '../../app/modules/prd/shared/stage/productionUtils.ts'
import { simulatedCrew } from './simulatedCrew.ts'
import { productionLifeCycle } from './productionLifeCycle.ts'
import { productionViews } from './productionViews.ts'
import { createRecords, type Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

const { platform, ask, signIn } = await testPlatform()
const { records } = platform
const service = 'vorkanta-production/v1'
const minute = 60_000
const manager = await signIn('stefano.galvani@valdorsa.example')
const operator = await signIn('marco.pellizzari@valdorsa.example')

const lineIdOf = (name: string) => records.items.first(item => item.name === name)!.id
/**
 * Gives the stored record and not an answer of the service, so a test that keeps it can read the
 * end time set later.
 */
const runningOn = (name: string) => records.productions.first(run => run.lineId === lineIdOf(name) && !run.endTime)!
const lineOf = async (name: string, token = manager) =>
  (await ask('GET', `${service}/lines/${lineIdOf(name)}`, token)).body as unknown as Sent<ProductionLine>
const stageOf = async (name: string) => (await lineOf(name)).currentProductionInstance!.currentStage!

/**
 * The stage id goes into the body so that a step meant for another stage than the current one can
 * be refused.
 */
function runStep(run: { id: string | number }, step: string, stage: { id: string | number }, token = manager) {
  return ask('POST', `${service}/productionInstances/${run.id}/${step}`, token, { stageId: stage.id })
}

/**
 * Asks for the production that a template would give on a line. Tests send this proposal back,
 * changed or not, to start it.
 */
async function proposalFor(template: string, line: string) {
  const { id } = records.templates.first(({ name }) => name === template)!
  const { body } = await ask('GET', `${service}/productionInstances/newInstance?templateId=${id}&lineId=${lineIdOf(line)}`, manager)
  return body as unknown as Sent<NewProductionInstance>
}

it('counts pieces while a stage is worked on, and lets each step be taken once', async () => {
  const run = runningOn('Turning line 1')
  const before = await stageOf('Turning line 1')
  platform.pass(10 * minute)
  const after = await stageOf('Turning line 1')
  // The simulated speed is the target speed times a factor between 0.82 and 1.12 that depends on
  // line and time, so the test checks a range: 2 to 5 pieces a minute over ten minutes.
  const made = after.currentPiecesNumber! - before.currentPiecesNumber!
  expect(made).toBeGreaterThan(20)
  expect(made).toBeLessThan(50)
  expect(after.editableGoodPiecesSamplings.at(-1)).toMatchObject({
    source: 'SENSOR',
    valid: true,
    lastModifiedValue: after.currentPiecesNumber,
  })
  // The drawn series goes on past the measured counts and closes with a projected point, at which
  // all 1200 pieces are made.
  expect(after.goodPiecesSamplings.at(-1)).toMatchObject({ projection: true, lastModifiedValue: 1200, timestamp: after.expectedEndTime })

  expect([(await runStep(run, 'pause', after)).status, (await runStep(run, 'pause', after)).status]).toEqual([200, 400])
  // Counters are simulated only for active stages, so half an hour of pause adds no pieces.
  platform.pass(30 * minute)
  const paused = await stageOf('Turning line 1')
  expect(paused).toMatchObject({ status: 'PAUSED', currentPiecesNumber: after.currentPiecesNumber })
  // The bound of three hours after the start keeps an earlier break of the stage from passing for
  // the pause made here.
  expect(
    paused.goodPiecesSamplings.find(({ pauseStart, timestamp }) => pauseStart && timestamp > after.startTime! + 3 * 60 * minute),
  ).toBeDefined()
  // A stage id is the production's id times 1000 plus its order, so 1 can't belong to this run.
  // The refusal leaves the stage running for the tests below.
  expect([(await runStep(run, 'resume', after)).status, (await runStep(run, 'nextStage', { id: 1 })).status]).toEqual([200, 400])
})

// Each point is the minute, the foreseen count and the planned count. The plan is 100 pieces at 1
// a minute, so it ends at minute 100. With 40 pieces after 60 minutes the other 60 take 90 more,
// which gives 150; with 40 after 20 minutes they take 30 more, which gives 50, where the plan
// stands at 50. Past the foreseen end, or at the plan's end before it, the other value is null or
// already full.
it.each([
  [
    'slower',
    60,
    [
      [100, null, 100],
      [150, 100, 100],
    ],
  ],
  [
    'faster',
    20,
    [
      [50, 100, 50],
      [100, null, 100],
    ],
  ],
])('draws the plan to its own end, and the share of scraps by all pieces made since: %s than planned', (_, minutes, foreseen) => {
  // The start must not be 0, because the figures take a start time of 0 for a stage that hasn't
  // begun.
  const [
    start,
    {
      stages: [stage],
    },
  ] = [1_000_000, runningOn('Turning line 1')]
  // Values are running totals and not increments: the last valid one of a kind is the stage's
  // count, here 40 good pieces.
  const count = (id: number, kind: 'good' | 'scraps', value: number, after: number) =>
    ({ id, kind, value, timestamp: start + after * minute, source: 'HUMAN', valid: true }) as const
  // The stored stage only supplies the remaining fields. Without a planned duration the expected
  // end follows from the speed so far, and without breaks all minutes since the start count as
  // worked.
  const { goodPiecesSamplings, scrapsSamplings, editableScrapsSamplings } = productionViews(records, () => start + minutes * minute).stage(
    {
      ...stage!,
      status: 'ACTIVE',
      startTime: start,
      endTime: null,
      breaks: [],
      expectedDuration: null,
      expectedPiecesNumber: 100,
      targetSpeed: 1,
      samplings: [count(1, 'good', 20, 10), count(2, 'scraps', 2, 10), count(3, 'good', 40, 15)],
    },
    1,
  )
  expect(
    goodPiecesSamplings
      .filter(({ projection }) => projection)
      .map(({ timestamp, lastModifiedValue, expectedValue }) => [(timestamp - start) / minute, lastModifiedValue, expectedValue]),
  ).toEqual(foreseen)
  // The drawn share sets the 2 scraps against the latest 40 good pieces: 2 / 42 is 4.8 %.
  expect(lastMeasured(scrapsSamplings as never)).toMatchObject({ lastModifiedValue: 2, scrapsPercentage: 4.8 })
  // The editable list keeps to the moment of the count, when there were 20 good pieces: 2 / 22 is
  // 9.1 %.
  expect(editableScrapsSamplings).toMatchObject([{ id: 2, scrapsPercentage: 9.1 }])
})

it('records a control at each checkpoint, and ends no stage without its required values', async () => {
  const run = runningOn('Turning line 1')
  platform.pass(4 * 60 * minute)
  const stage = await stageOf('Turning line 1')
  expect(stage.currentPiecesNumber).toBeGreaterThanOrEqual(1200)
  expect(stage.completionTimestamp).not.toBeNull()
  // Three controls divide 1200 pieces into four parts, so they fall due at 300, 600 and 900 pieces
  // and none coincides with the end. Each opens with a copy of the property that has five places
  // for values.
  expect(stage.ipcList.map(({ number, properties }) => [number, properties[0]!.values.length])).toEqual([
    [1, 5],
    [2, 5],
    [3, 5],
  ])
  expect(records.notices.where(({ code }) => code === 'VORKANTA.PRODUCTION.IPC').length).toBeGreaterThan(0)

  expect((await runStep(run, 'nextStage', stage)).status).toBe(200)
  const told = records.notices.where(notice => notice.code === 'VORKANTA.PRODUCTION.STAGE_ADVANCEMENT')
  // The match is partial because further people may be told, and earlier advancements may have
  // left notices as well.
  expect(told.map(({ userId, roles }) => [records.users.get(userId).email, roles])).toEqual(
    expect.arrayContaining([
      ['marco.pellizzari@valdorsa.example', ['USER.PRD.PRD_OPERATOR']],
      ['laura.benassi@valdorsa.example', ['SYSTEM_ADMINISTRATOR']],
    ]),
  )

  const last = await stageOf('Turning line 1')
  // Code 93 answers an attempt to end a stage while a required value is missing.
  expect((await runStep(run, 'nextStage', last)).body.code).toBe(93)
  // The stage is sent back as it was received, with each property filled in, and an operator is
  // allowed to do so.
  const filled = { ...last, properties: last.properties.map(property => ({ ...property, values: [{ value: 'Yes' }] })) }
  expect((await ask('PUT', `${service}/productionInstances/${run.id}/stages/${last.id}`, operator, filled)).status).toBe(200)
  // The production itself has a required property too.
  expect((await runStep(run, 'nextStage', last)).body.code).toBe(93)
  const whole = (await lineOf('Turning line 1')).currentProductionInstance!
  await ask('PUT', `${service}/productionInstances/${run.id}`, manager, {
    ...whole,
    properties: whole.properties.map(property => ({ ...property, values: [{ value: '' }] })),
  })
  expect((await runStep(run, 'nextStage', last)).status).toBe(200)

  const line = await lineOf('Turning line 1')
  // With its last stage the production ends too: the line becomes free, and its idle time counts
  // from the end of the run.
  expect(line).toMatchObject({ currentProductionInstance: null, noWorkStartTime: run.endTime })
  expect((await ask('GET', `${service}/productionInstances/${run.id}`, operator)).body).toMatchObject({
    currentStage: null,
    productMovementsCompleted: false,
  })
})

it('starts what a template proposes, once, for those who may', async () => {
  const proposal = await proposalFor('Steam valve', 'Valve assembly')
  expect(proposal).toMatchObject({
    name: 'Steam valve',
    processOrder: '',
    conversionFactor: 1,
    sensors: [{ productionSensorType: 'GOOD_PIECES_COUNTER' }],
  })
  expect(proposal.stages.map(({ status, sequenceOrderNumber }) => [status, sequenceOrderNumber])).toEqual([
    ['SCHEDULED', 1],
    ['SCHEDULED', 2],
  ])

  // Valve assembly is still free at this point, as the successful start below shows, so this
  // refusal concerns the template and not the line.
  const hidden = await proposalFor('Steam valve with brass seat', 'Valve assembly')
  expect((await ask('POST', `${service}/productionInstances`, manager, hidden)).body.code).toBe(126)
  // The form also carries a piece count, which isn't the client's to set: the started stage takes
  // over the note but has no count.
  const body = { ...proposal, stages: proposal.stages.map(stage => ({ ...stage, currentPiecesNumber: 999, notes: 'Mind the seat' })) }
  expect((await ask('POST', `${service}/productionInstances`, await signIn('elena.zanforlin@valdorsa.example'), body)).status).toBe(403)
  const started = (await ask('POST', `${service}/productionInstances`, manager, body)).body as unknown as Sent<ProductionInstance>
  expect(started.processOrder).not.toBe('')
  expect(started.currentStage).toMatchObject({ status: 'ACTIVE', notes: 'Mind the seat', currentPiecesNumber: null })
  // A quarter of an hour to set up, then 350 pieces at 1.2 a minute.
  expect(Math.round((started.plannedEndTime! - started.startTime) / minute)).toBe(307)
  // The same body is refused now because the first start has occupied the line.
  expect((await ask('POST', `${service}/productionInstances`, manager, body)).body.code).toBe(126)

  // Moving overwrites the line of the run; the life cycle keeps the former line and the time of
  // leaving in `earlierLines`. A line with a running production, such as the milling line, can't
  // be the destination.
  const move = (name: string) => ask('PUT', `${service}/productionInstances/${started.id}/line`, manager, { lineId: lineIdOf(name) })
  expect((await move('Milling line')).body.code).toBe(126)
  expect((await move('Powder coating')).status).toBe(200)
  expect((await lineOf('Powder coating')).currentProductionInstance!.id).toBe(started.id)
  const left = await lineOf('Valve assembly')
  expect(left.currentProductionInstance).toBeNull()
  // The line has been free since the production was moved, not since the last one ended there.
  expect(left.noWorkStartTime).toBeGreaterThanOrEqual(started.startTime)
})

it('takes counts and notes from people, and changes only theirs', async () => {
  const run = runningOn('Milling line')
  const stage = await stageOf('Milling line')
  const count = { stageId: stage.id, timestamp: stage.startTime! + 10 * minute, goodValue: 7, scrapsValue: 1 }
  const { id, lastModifiedValue } = (await ask('POST', `${service}/pieceSamplings`, manager, count)).body
  expect(lastModifiedValue).toBe(7)
  // A time of 5 lies long before the start of the stage, so the count is refused.
  expect((await ask('POST', `${service}/pieceSamplings`, manager, { ...count, timestamp: 5 })).status).toBe(400)
  expect(
    (await ask('PUT', `${service}/pieceSamplings/${Number(id)}`, manager, { lastModifiedValue: 8, timestamp: count.timestamp })).body
      .lastModifiedValue,
  ).toBe(8)
  // The stage was read before the count above was added, so its first sampling can't be that one.
  // A count by a sensor can't be deleted, while one entered by a person can.
  const bySensor = stage.editableGoodPiecesSamplings[0]!.id
  expect((await ask('DELETE', `${service}/pieceSamplings/${String(bySensor)}`, manager)).status).toBe(400)
  expect((await ask('DELETE', `${service}/pieceSamplings/${Number(id)}`, manager)).status).toBe(200)

  const notes = `${service}/productionInstances/${run.id}/stages/${stage.id}/notes`
  const note = (await ask('POST', notes, manager, { content: ' Chips in the chuck ' })).body
  expect(note).toMatchObject({ content: 'Chips in the chuck', user: { surname: 'Galvani' } })
  // The note belongs to the manager, so the operator may not change it.
  expect((await ask('PUT', `${notes}/${Number(note.id)}`, operator, { content: 'Mine' })).status).toBe(403)
  expect((await stageOf('Milling line')).noteList).toHaveLength(1)
  await ask('POST', notes, manager, { content: 'Cleaned' })
  // Notes come newest first, so a page of one holds the later note.
  expect((await ask('GET', `${notes}?pag=1&lim=1`, manager)).body.results).toMatchObject([{ content: 'Cleaned' }])
})

it('books what a production used up and made, once it has ended', async () => {
  const run = records.productions
    .where(({ endTime, manufactured, skuId, archived }) => endTime !== null && !manufactured && !archived && skuId !== null)
    .at(-1)!
  // Stock above 2 leaves something over after the picking of 2 below. The amount held is read
  // beforehand, since booking changes the stock of this same record.
  const material = records.products.first(({ stock }) => (stock.get(run.rawMaterialsWarehouseId!) ?? 0) > 2)!
  const held = material.stock.get(run.rawMaterialsWarehouseId!)!
  // The deposited product has no id, only a code, a name and a unit, and booking it creates the
  // product.
  const manufacture = {
    picking: [{ warehouseId: run.rawMaterialsWarehouseId, product: { id: material.id }, qty: 2 }],
    deposit: [{ warehouseId: run.manufacturedProductsWarehouseId, product: { code: 'NEW-1', name: 'New', uom: 'Pieces' }, qty: 5 }],
  }
  const keeper = await signIn('alessia.marangon@valdorsa.example')
  const post = (body = manufacture, token = keeper) =>
    ask('POST', `${service}/productionInstances/${run.id}/manufacturedProductsMovements`, token, body)
  expect((await post(manufacture, manager)).status).toBe(403)
  // One piece more than the warehouse holds is refused, and the stock checked below shows that
  // this attempt took nothing.
  expect((await post({ ...manufacture, picking: [{ ...manufacture.picking[0]!, qty: held + 1 }] })).status).toBe(400)
  // A production is booked once; the repetition gets 409 and must not move the stock again.
  expect([(await post()).status, (await post()).status]).toEqual([200, 409])
  expect(material.stock.get(run.rawMaterialsWarehouseId!)).toBe(held - 2)
  expect(records.products.first(({ code }) => code === 'NEW-1')!.stock.get(run.manufacturedProductsWarehouseId!)).toBe(5)
  expect((await ask('GET', `${service}/productionInstances/${run.id}/movements`, manager)).body.results).toHaveLength(2)
  expect((await ask('GET', `${service}/productionInstances/${run.id}`, manager)).body.productMovementsCompleted).toBe(true)
})

it('shows operators their own lines, and sends cards no more than they draw', async () => {
  const lines = async (token: string, query = '') =>
    (await ask('GET', `${service}/lines?${query}`, token)).body.results as unknown as Sent<ProductionLine>[]
  expect((await lines(operator)).map(({ name }) => name)).toEqual(['Milling line', 'Turning line 1', 'Turning line 2'])
  const idle = await lines(manager, 'active=false')
  // The length is checked too, because `every` is also true for an empty list.
  expect([idle.length > 0, idle.every(line => line.currentProductionInstance === null)]).toEqual([true, true])
  const stages: Sent<StageInstance>[] = (await lines(manager, 'active=true'))[0]!.currentProductionInstance!.stages
  expect(stages).toHaveLength(1)
})

it('lets the crews of a demonstration rest, end what is done and start anew', () => {
  // The demonstration has its own records and a clock that only the loop moves. Notices aren't
  // sent: their codes are gathered in `events`.
  let time = Date.now()
  const demo = createRecords()
  const events: string[] = []
  const lifeCycle = productionLifeCycle(
    demo,
    () => time,
    (_, { code }) => void events.push(code),
  )
  const work = simulatedCrew(demo, lifeCycle, () => time)
  const line = demo.items.first(({ name }) => name === 'Milling line')!
  let rests = 0
  // Fourteen hours pass in 168 steps of five minutes. Counters run before the crew, so the crew
  // acts on counts that are up to date. `rests` counts steps that find a paused stage, so one long
  // break can count more than once.
  for (let passed = 0; passed < 14 * 60; passed += 5) {
    time += 5 * minute
    lifeCycle.simulateCounters()
    work()
    if (demo.productions.first(run => run.lineId === line.id && !run.endTime)?.stages.some(({ status }) => status === 'PAUSED')) rests++
  }
  // The real clock hardly moves during the loop, so a start after it marks a production that began
  // in simulated time.
  const today = demo.productions.where(({ lineId, startTime }) => lineId === line.id && startTime! > Date.now())
  expect(today.length).toBeGreaterThan(1)
  expect(Math.max(...today[0]!.stages.map(({ samplings }) => samplings.length))).toBeGreaterThan(100)
  expect(rests).toBeGreaterThan(1)
  expect(events).toContain('VORKANTA.PRODUCTION.INSTANCE_END')
})
