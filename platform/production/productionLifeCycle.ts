import { productionCopies, samplingIdIn } from './productionCopies.ts'
import { completionPlannedFor, countOf, currentStageOf, plannedFor } from './productionFigures.ts'
import { productionNotices, workers } from './productionNotices.ts'
import type { ProductionRecord, Records, SamplingRecord, SensorRecord, StageRecord, TemplateRecord, UserRecord } from '../records.ts'
import type { notifyWorkers } from '../organisation/notifyWorkers.ts'
import { minute } from '../core/times.ts'

/** Properties whose required values must be filled in before a stage can end; with the last stage also those of the production itself. */
export const propertiesDue = ({ stages, properties }: ProductionRecord, stage: StageRecord) => [
  ...stage.properties,
  ...stage.ipcList.flatMap(entry => entry.properties),
  ...(stage === stages.at(-1) ? properties : []),
]

/** Inserts a sampling into a stage, sorted by time. */
function addSampling(stage: StageRecord, sampling: Omit<SamplingRecord, 'id'>): SamplingRecord {
  const stored = { ...sampling, id: samplingIdIn(stage) }
  const place = stage.samplings.findLastIndex(({ timestamp }) => timestamp <= stored.timestamp) + 1
  stage.samplings.splice(place, 0, stored)
  return stored
}

/** The life cycle of a production on a line: start, pause, resume, next stage, end, counted pieces, and the notices about them. */
export function productionLifeCycle(records: Records, now: () => number, notify: ReturnType<typeof notifyWorkers>) {
  const { items, productions, sensors } = records
  const { copies, productionOf, stagesOf } = productionCopies(records)

  const notices = productionNotices(records, notify)

  function begin(stage: StageRecord) {
    Object.assign(stage, { status: 'ACTIVE', startTime: now() })
  }

  /** Creates a production from a template, with some fields changed; `start` starts it. */
  function create(template: TemplateRecord, lineId: number, changes: Partial<ProductionRecord> = {}) {
    const run = productions.add({ ...productionOf(template, lineId), ...changes, id: undefined, instantiated: true })
    run.processOrder = changes.processOrder || `PO-${run.id}`
    run.stages = stagesOf(template, run)
    return run
  }

  /** Sets the start time of a production, and computes the planned end of each stage. */
  function setStartTime(run: ProductionRecord) {
    let end: number | null = (run.startTime = now())
    for (const stage of run.stages) {
      const planned = plannedFor(stage)
      end = end === null || planned === null ? null : end + planned
      stage.plannedEndTime = end
    }
    run.plannedEndTime = end
  }

  function start(run: ProductionRecord, by?: UserRecord) {
    setStartTime(run)
    begin(run.stages[0]!)
    notices.ofLine(run, 'INSTANCE_START', { stage: run.stages[0], by })
  }

  function pause(stage: StageRecord) {
    stage.status = 'PAUSED'
    stage.breaks.push({ startTime: now(), endTime: null })
  }

  function resume(stage: StageRecord) {
    stage.status = 'ACTIVE'
    stage.breaks.at(-1)!.endTime = now()
  }

  function advance(run: ProductionRecord, stage: StageRecord, by?: UserRecord) {
    Object.assign(stage, { status: 'CONCLUDED', endTime: now() })
    const next = run.stages[run.stages.indexOf(stage) + 1]
    if (next) {
      begin(next)
      return notices.ofLine(run, 'STAGE_ADVANCEMENT', { stage: next, by })
    }
    run.endTime = now()
    notices.ofLine(run, 'INSTANCE_END', { by })
  }

  function move(run: ProductionRecord, lineId: number, by: UserRecord) {
    const [source, destination] = [items.get(run.lineId), items.get(lineId)]
    run.earlierLines = [...(run.earlierLines ?? []), { lineId: source.id, until: now() }]
    run.lineId = lineId
    const notice = {
      code: 'VORKANTA.PRODUCTION.LINE_CHANGE',
      info: {
        srcLineId: source.id,
        srcLineName: source.name,
        dstLineId: destination.id,
        dstLineName: destination.name,
        processOrder: run.processOrder,
      },
    }
    notify([source, destination], notice, { roles: workers, but: by, admins: true })
  }

  /** Called with the number of good pieces: records when a stage has completed its pieces, and opens in-process controls (IPC) that have become due. */
  function handlePieceCount(run: ProductionRecord, stage: StageRecord, good: number) {
    const { expectedPiecesNumber: expected, ipcOccurrences } = stage
    if (!expected) return
    if (good >= expected && !stage.completionTimestamp) {
      Object.assign(stage, { completionTimestamp: now(), expectedCompletionTimestamp: completionPlannedFor(stage, now()) })
    }
    if (!ipcOccurrences) return
    const step = expected / (ipcOccurrences + 1)
    for (let number = stage.ipcList.length + 1; number <= ipcOccurrences && good >= Math.trunc(number * step); number++) {
      stage.ipcList.push({ number, properties: copies(stage.ipcPropertyIds) })
      notices.ofCheckpoint(run, stage, { piecesNumber: Math.trunc(number * step), ipcNumber: number, ipcOccurrences })
    }
  }

  function record(run: ProductionRecord, stage: StageRecord, sampling: Omit<SamplingRecord, 'id'>) {
    const stored = addSampling(stage, sampling)
    handlePieceCount(run, stage, countOf(stage, 'good'))
    return stored
  }

  /** The fraction of a piece that each stage has made since its last whole one. */
  const pieceFractions = new WeakMap<StageRecord, number>()

  /** The simulated speed of a line in pieces a minute: it differs between lines and varies with time. */
  const paceOf = ({ lineId }: ProductionRecord, { targetSpeed }: StageRecord, time: number) =>
    (targetSpeed ?? 2) * ([1.04, 0.99, 0.9][lineId! % 3]! + Math.sin(time / 700_000) * 0.08)

  function addSimulatedCount(run: ProductionRecord, stage: StageRecord, timestamp: number, minutes: number, scrapsCounter?: SensorRecord) {
    const made = (pieceFractions.get(stage) ?? 0) + paceOf(run, stage, timestamp) * minutes
    pieceFractions.set(stage, made % 1)
    const good = countOf(stage, 'good') + Math.floor(made)
    record(run, stage, { kind: 'good', value: good, timestamp, source: 'SENSOR', valid: true })
    // 1 to 4 % of scraps, depending on the line.
    if (scrapsCounter?.active)
      addSampling(stage, {
        kind: 'scraps',
        value: Math.floor((good * (1 + (run.lineId! % 4))) / 100),
        timestamp,
        source: 'SENSOR',
        valid: true,
      })
  }

  /** Simulates the piece counters of all lines: adds their samplings up to now. */
  function simulateCounters() {
    const time = now()
    for (const run of productions) {
      const stage = run.endTime || run.lineId === null ? undefined : currentStageOf(run)
      if (stage?.status !== 'ACTIVE' || stage.type === 'TEMPORAL') continue
      const counters = sensors.where(({ itemId }) => itemId === run.lineId)
      const counter = counters.find(({ productionSensorType, active }) => productionSensorType === 'GOOD_PIECES_COUNTER' && active)
      if (!counter) continue
      const minutes = counter.currentSamplingSpeed || 1
      const last = stage.samplings.findLast(({ source }) => source === 'SENSOR')?.timestamp ?? 0
      const scrapsCounter = counters.find(({ productionSensorType }) => productionSensorType === 'SCRAPS_COUNTER')
      for (
        let next = Math.max(last, stage.startTime!, stage.breaks.at(-1)?.endTime ?? 0) + minutes * minute;
        next <= time;
        next += minutes * minute
      ) {
        addSimulatedCount(run, stage, next, minutes, scrapsCounter)
      }
    }
  }

  return { create, begin, setStartTime, start, pause, resume, advance, move, record, simulateCounters }
}
export type ProductionLifeCycle = ReturnType<typeof productionLifeCycle>
