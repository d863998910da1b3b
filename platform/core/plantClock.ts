import type { FastifyInstance } from 'fastify'

/** What happens by itself, such as pieces that a line makes; it is told how many milliseconds have passed. */
export type TimeListener = (elapsed: number) => void

/** How often it looks what has happened. */
const tickInterval = 1000

/**
 * Lets the plant live: `speed` 1 is as fast as a real one, 60 makes a minute of every second, and at 0 nothing happens
 * but for what `pass` brings about. Its clock goes along.
 */
export function startPlantClock(server: FastifyInstance, speed: number) {
  const listeners: TimeListener[] = []
  let ahead = 0
  function pass(elapsed: number, real = 0) {
    ahead += elapsed - real
    listeners.forEach(listener => listener(elapsed))
  }

  let last = Date.now()
  const timer = speed > 0 && setInterval(() => {
    const real = Date.now() - last
    last += real
    pass(real * speed, real)
  }, tickInterval)
  server.addHook('preClose', (done) => {
    if (timer) clearInterval(timer)
    done()
  })
  return {
    /** Whether things go on by themselves. */
    clockRuns: speed > 0,
    pass: (elapsed: number) => pass(elapsed),
    onTimePassed: (listener: TimeListener) => void listeners.push(listener),
    /** By the plant's clock. */
    now: () => Date.now() + ahead,
  }
}
