import type { FastifyInstance } from 'fastify'

/** What happens by itself, such as pieces that a line makes; it is told how many milliseconds have passed. */
export type Happening = (elapsed: number) => void

/** How often it looks what has happened. */
const beat = 1000

/**
 * Lets the plant live: `speed` 1 is as fast as a real one, 60 makes a minute of every second, and at 0 nothing happens
 * but for what `pass` brings about. Its clock goes along.
 */
export function startLife(server: FastifyInstance, speed: number) {
  const happenings: Happening[] = []
  let ahead = 0
  function pass(elapsed: number, real = 0) {
    ahead += elapsed - real
    happenings.forEach(happen => happen(elapsed))
  }

  let last = Date.now()
  const timer = speed > 0 && setInterval(() => {
    const real = Date.now() - last
    last += real
    pass(real * speed, real)
  }, beat)
  server.addHook('preClose', (done) => {
    if (timer) clearInterval(timer)
    done()
  })
  return {
    /** Whether things go on by themselves. */
    lives: speed > 0,
    pass: (elapsed: number) => pass(elapsed),
    onPass: (happening: Happening) => void happenings.push(happening),
    /** By the plant's clock. */
    now: () => Date.now() + ahead,
  }
}
