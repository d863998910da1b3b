import { nextTick } from 'vue'
import { soon } from './starting'

/** Delay in milliseconds after a page was opened, so that rendering doesn't disturb the user's first actions. */
const startDelay = 3000
/** Time budget per idle period in milliseconds; longer blocking would be noticeable. */
const timeBudget = 30

const queue = new Set<() => void>()
let isRunning = false
let due = 0

/** Queues an off-screen part of a page, to be rendered when the browser is idle. */
export function renderWhenIdle(draw: () => void) {
  queue.add(draw)
  due = performance.now() + startDelay
  if (!isRunning) void renderQueue()
}
export const cancelRendering = (draw: () => void) => void queue.delete(draw)

async function renderQueue() {
  isRunning = true
  while (queue.size) {
    // `due` may have been postponed meanwhile, as by opening another page.
    while (performance.now() < due) await new Promise(resolve => setTimeout(resolve, due - performance.now()))
    await soon()
    const end = performance.now() + timeBudget
    for (const draw of queue) {
      queue.delete(draw)
      draw()
      await nextTick()
      if (performance.now() > end) break
    }
  }
  isRunning = false
}
