import type { Browser, CDPSession, Page } from '@playwright/test'

/** A result of the program (`ours`), and what it is compared with (`bare`), mostly a minimal hand-written page. */
export interface Measurement {
  what: string
  ours: number
  bare: number
  /** Maximum ratio of `ours` to `bare`. */
  limit: number
  /** Default: ms. */
  unit?: string
}
export type Measure = (browser: Browser) => Promise<Measurement[]>

/** CPU throttling rate that simulates a phone. */
export const slowness = 4

export const median = (times: number[]) => times.toSorted((first, second) => first - second)[Math.floor(times.length / 2)] ?? NaN

/** Measures CPU time of the page's main thread, to be independent of other programs. */
export const watchWork = (session: CDPSession) => session.send('Performance.enable', { timeDomain: 'threadTicks' })

/** CPU time used by the page so far, including rendering. */
async function busySoFar(session: CDPSession) {
  const { metrics } = await session.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
}

const painted = (page: Page) => page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))

/** CPU time that a change takes until it is painted. */
export async function busyWith(page: Page, session: CDPSession, change: () => Promise<unknown>) {
  await painted(page)
  const before = await busySoFar(session)
  await change()
  await painted(page)
  return (await busySoFar(session)) - before
}

interface TraceEvent {
  name: string
  ph: string
  pid: number
  tid: number
  ts: number
  dur?: number
  tdur?: number
}

/** Activity of the main thread between two `performance.mark`s, in milliseconds. */
export interface Stretch {
  /** Durations of the tasks. */
  tasks: number[]
  /** Total idle time. */
  idle: number
}

export async function stretchBetween(
  session: CDPSession,
  [first, last]: [string, string],
  change: () => Promise<unknown>,
): Promise<Stretch> {
  const events: TraceEvent[] = []
  const collect = ({ value }: { value: object[] }) => void events.push(...(value as TraceEvent[]))
  session.on('Tracing.dataCollected', collect)
  await session.send('Tracing.start', { traceConfig: { includedCategories: ['toplevel', 'blink.user_timing'] } })
  await change()
  const complete = new Promise(resolve => session.once('Tracing.tracingComplete', resolve))
  await session.send('Tracing.end')
  await complete
  session.off('Tracing.dataCollected', collect)

  const [from, until] = [first, last].map(mark => events.find(({ name }) => name === mark)!) as [TraceEvent, TraceEvent]
  const tasks = events.filter(
    ({ name, ph, pid, tid, ts, dur = 0 }) =>
      name.endsWith('RunTask') && ph === 'X' && pid === from.pid && tid === from.tid && ts + dur > from.ts && ts < until.ts,
  )
  const taken = tasks.reduce((sum, { ts, dur = 0 }) => sum + Math.min(ts + dur, until.ts) - Math.max(ts, from.ts), 0)
  return { tasks: tasks.map(({ tdur = 0 }) => tdur / 1000), idle: (until.ts - from.ts - taken) / 1000 }
}

export const tasksBetween = async (...given: Parameters<typeof stretchBetween>) => (await stretchBetween(...given)).tasks
