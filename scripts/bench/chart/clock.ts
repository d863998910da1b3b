import { makeSeries, type Series } from './series.ts'

declare global {
  interface Window {
    times?: { open: number; updates: number[] }
  }
}

/** Resolves after the next paint. */
const painted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Stores in `times` when the first chart was painted, and how long each update took. */
export async function time(draw: (series: Series) => void | Promise<void>) {
  const answer = await fetch('./series.json')
  await draw((await answer.json()) as Series)
  await painted()
  const open = performance.now()

  const updates: number[] = []
  for (let seed = 2; seed < 32; seed++) {
    const series = makeSeries(seed)
    await painted()
    const start = performance.now()
    await draw(series)
    updates.push(performance.now() - start)
  }
  window.times = { open, updates }
}
