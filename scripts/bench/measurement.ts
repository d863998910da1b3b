import type { Browser, CDPSession, Page } from '@playwright/test'

/** What the program takes, and what it is compared with: mostly a hand-written page that draws only what is on the screen. */
export interface Measurement {
  what: string
  ours: number
  bare: number
  /** `ours` may be so many times `bare`. */
  limit: number
  /** Milliseconds unless it says otherwise. */
  unit?: string
}
export type Measure = (browser: Browser) => Promise<Measurement[]>

/** A phone's processor is a quarter as fast as this one. */
export const slowness = 4

/** A single slow run says nothing. */
export const median = (times: number[]) => times.toSorted((first, second) => first - second)[Math.floor(times.length / 2)] ?? NaN

/** Counts only what the page's own thread works, whatever else the machine does. */
export const watchWork = (session: CDPSession) => session.send('Performance.enable', { timeDomain: 'threadTicks' })

/** How long the page has been busy until now, drawing included. */
async function busySoFar(session: CDPSession) {
  const { metrics } = await session.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
}

const painted = (page: Page) => page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))

/** How long a change keeps the page busy, until it is painted. */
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

/** What the page's own thread has done between two marks that the page sets, in milliseconds. */
export interface Stretch {
  /** The work done in one go, again and again. */
  tasks: number[]
  /** How long it had nothing to do. */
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
