import type { Value } from '../../app/modules/tel/records.ts'
import type { ValueSimulation, SensorPropertyRecord } from '../records.ts'
import { day, hour, minute } from '../core/times.ts'

/** A pseudo-random number between 0 and 1, always the same for the same seed and index. */
function seededRandom(seed: number, index: number) {
  let state = Math.imul(seed ^ Math.imul(index, 0x9e3779b1), 0x85ebca6b)
  state = Math.imul(state ^ (state >>> 13), 0xc2b2ae35)
  return ((state ^ (state >>> 16)) >>> 0) / 0x1_0000_0000
}

/** Machines run in cycles of this length, with a rest at the start of each. */
const turn = 4 * hour
const rest = 18 * minute
const warmUp = 9 * minute
/** The duration of a fault, which occurs in about one of three cycles. */
const faultTime = 7 * minute

/** How warm a machine is, from 0 to 1. */
function warmthOf(seed: number, time: number) {
  const since = (time + seededRandom(seed, 0) * turn) % turn
  return since < rest ? Math.exp(-since / warmUp) : 1 - Math.exp((rest - since) / warmUp)
}

function excessOf(seed: number, time: number) {
  const index = Math.floor(time / turn)
  if (seededRandom(seed + 1, index) > 0.34) return 0
  const since = time - index * turn - seededRandom(seed + 2, index) * (turn - faultTime)
  return since < 0 || since > faultTime ? 0 : Math.sin((Math.PI * since) / faultTime)
}

/** The time that a surge takes to rise, and to fall. */
const surgeTime = 2 * minute
const surgeAt = ({ from, until }: NonNullable<ValueSimulation['surge']>, time: number) =>
  Math.max(0, Math.min(1, (time - from) / surgeTime, 1 - (time - until) / surgeTime))

/** The simulated value of a sensor at a time. The sensors of an item rise and fall together. */
export function valueAt({ id, itemId }: SensorPropertyRecord, { kind, surge }: ValueSimulation, time: number): Value {
  if (kind.name === 'state') {
    const drawn = seededRandom(id, Math.floor(time / (kind.minutes * minute)))
    return kind.values[drawn < 0.6 ? 0 : Math.floor(((drawn - 0.6) / 0.4) * kind.values.length)]!
  }
  const span = kind.work - kind.rest
  const drift = Math.sin(time / (47 * minute) + id) + 0.5 * Math.sin(time / (7 * minute) + id)
  const level =
    kind.rest + span * (warmthOf(itemId, time) + 0.35 * excessOf(id, time)) + kind.noise * (drift + 0.3 * seededRandom(id + 3, time))
  const shown = surge ? level + (surge.level - level) * surgeAt(surge, time) : level
  return Number(shown.toFixed(kind.digits))
}

export interface StoredTime {
  time: number
  reliable: boolean
}

interface ConnectedPeriod {
  from: number
  until: number
  reliable: boolean
}

/** The periods of a day in which a sensor sent values: there is a gap without connection, and some values are marked as unreliable. */
function connectedPeriodsOf({ id, itemId }: SensorPropertyRecord, { isSteady }: ValueSimulation, start: number): ConnectedPeriod[] {
  if (isSteady) return [{ from: start, until: start + day, reliable: true }]
  const index = start / day
  const within = (seed: number, least: number, most: number) => {
    const from = start + seededRandom(seed, index) * (day - most)
    return { from, until: from + least + seededRandom(seed + 1, index) * (most - least) }
  }
  const gap = within(itemId + 4, 3 * minute, hour)
  const doubts = [within(id + 6, minute, 4 * minute), within(id + 8, minute, 12 * minute)]
  const ends = [start, start + day, ...[gap, ...doubts].flatMap(({ from, until }) => [from, until])].sort((one, other) => one - other)
  return ends.slice(1).flatMap((until, place) => {
    const from = ends[place]!
    const isIn = (span: { from: number; until: number }) => from >= span.from && from < span.until
    return from === until || isIn(gap) ? [] : { from, until, reliable: !doubts.some(isIn) }
  })
}

export interface Span {
  since: number
  until: number
  /** Null for both reliable and unreliable values. */
  reliable: boolean | null
}

/** The parts of a span with values, the newest first. */
function* partsOf(
  property: SensorPropertyRecord,
  simulation: ValueSimulation,
  { since, until, reliable }: Span,
): Generator<ConnectedPeriod> {
  const [first, end] = [Math.max(since, simulation.from), Math.min(until, simulation.until ?? Infinity)]
  for (let start = Math.floor(end / day) * day; start > first - day; start -= day) {
    for (const part of connectedPeriodsOf(property, simulation, start).reverse()) {
      const [from, to] = [Math.max(part.from, first), Math.min(part.until, end)]
      if (from < to && (reliable === null || part.reliable === reliable)) yield { ...part, from, until: to }
    }
  }
}

/** Estimates the number of values in a span, without generating them. */
export function estimateCount(property: SensorPropertyRecord, simulation: ValueSimulation, span: Span) {
  let time = 0
  for (const { from, until } of partsOf(property, simulation, span)) time += until - from
  return time / simulation.period
}

/** Generates the times of the values in a span, the newest first. `step` 1 is for all values, 10 for every tenth. */
export function* timesOf(property: SensorPropertyRecord, simulation: ValueSimulation, span: Span, step = 1): Generator<StoredTime> {
  const { period } = simulation
  for (const { from, until, reliable } of partsOf(property, simulation, span)) {
    for (let index = Math.floor((until - 1) / period / step) * step; index * period >= from - period; index -= step) {
      // With a period of 1.5 seconds, the values are 1 to 2 seconds apart.
      const time = Math.floor(index * period + (seededRandom(property.id, index) * period) / 3)
      if (time >= from && time < until) yield { time, reliable }
    }
  }
}
