import { nextTick } from 'vue'
import { soon } from './starting'

/** For so long, in milliseconds, whoever has opened a page looks at what stands there, and may begin to work. */
const firstLook = 3000
/** What takes longer at a time is felt. */
const turn = 30

const waiting = new Set<() => void>()
let isAtWork = false
let due = 0

/** Draws the parts of a page that nobody sees yet, some at a time, whenever the browser is idle. */
export function drawLater(draw: () => void) {
  waiting.add(draw)
  due = performance.now() + firstLook
  if (!isAtWork) void work()
}
export const forget = (draw: () => void) => void waiting.delete(draw)

async function work() {
  isAtWork = true
  while (waiting.size) {
    // Meanwhile another page may have been opened.
    while (performance.now() < due) await new Promise(resolve => setTimeout(resolve, due - performance.now()))
    await soon()
    const end = performance.now() + turn
    for (const draw of waiting) {
      waiting.delete(draw)
      draw()
      await nextTick()
      if (performance.now() > end) break
    }
  }
  isAtWork = false
}
