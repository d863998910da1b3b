import type { FastifyInstance } from 'fastify'

/** What happens by itself, such as pieces that a line makes; it is told how many milliseconds have passed. */
export type Happening = (elapsed: number) => void

/** How often it looks what has happened. */
const beat = 1000

/**
 * Lets the plant live: `speed` 1 is as fast as a real one, 60 makes a minute of every second, and at 0 all stands still
 * but for what `pass` brings about.
 */
export function startLife(server: FastifyInstance, speed: number) {
  const happenings: Happening[] = []
  const pass = (elapsed: number) => happenings.forEach(happen => happen(elapsed))

  let last = Date.now()
  const timer = speed > 0 && setInterval(() => {
    const now = Date.now()
    pass((now - last) * speed)
    last = now
  }, beat)
  server.addHook('preClose', (done) => {
    if (timer) clearInterval(timer)
    done()
  })
  return { pass, onPass: (happening: Happening) => void happenings.push(happening) }
}
