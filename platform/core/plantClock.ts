import type { FastifyInstance } from 'fastify'

/** Runs when time has passed in the plant, such as to count the pieces that a line has made since; `elapsed` is in milliseconds. */
export type TimeListener = (elapsed: number) => void

/** Milliseconds between two ticks of the clock, in real time. */
const tickInterval = 1000

/**
 * The simulated clock of the plant. `speed` 1 is real time, and at 60 a minute passes in every second.
 * At 0 the clock doesn't tick: the listeners run only when `pass` is called.
 */
export function startPlantClock(server: FastifyInstance, speed: number) {
  const listeners: TimeListener[] = []
  let ahead = 0
  function pass(elapsed: number, real = 0) {
    ahead += elapsed - real
    listeners.forEach(listener => listener(elapsed))
  }

  let last = Date.now()
  const timer =
    speed > 0
    && setInterval(() => {
      const real = Date.now() - last
      last += real
      pass(real * speed, real)
    }, tickInterval)
  server.addHook('preClose', done => {
    if (timer) clearInterval(timer)
    done()
  })
  return {
    /** Whether the clock ticks by itself. */
    clockRuns: speed > 0,
    pass: (elapsed: number) => pass(elapsed),
    onTimePassed: (listener: TimeListener) => void listeners.push(listener),
    /** The time in the plant, in milliseconds like `Date.now()`. */
    now: () => Date.now() + ahead,
  }
}
