import { ignored } from '@/core/log'
import { loadEngine } from './engine'

let latest: Promise<unknown> = Promise.resolve()

/** To draw a chart takes a while: where many stand on a page, each waits for its turn, so that the page answers in between. */
export function inTurn(): Promise<unknown> {
  // Else all of them would be drawn at once when the drawing program is here; one that is lost is told of by the chart.
  latest = latest
    .then(loadEngine)
    .catch(ignored)
    .then(() => new Promise(resolve => setTimeout(resolve)))
  return latest
}
