import { ignored } from '@/core/log'
import { loadEngine } from './engine'

let latest: Promise<unknown> = Promise.resolve()

/** Waits for the previous callers. Charts call this before rendering, so that a page with many of them stays responsive. */
export function waitForTurn(): Promise<unknown> {
  // Loads ECharts first, otherwise all charts would be rendered at once after it has loaded. The chart itself reports a failure.
  latest = latest
    .then(loadEngine)
    .catch(ignored)
    .then(() => new Promise(resolve => setTimeout(resolve)))
  return latest
}
