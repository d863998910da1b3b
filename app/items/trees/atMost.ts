/** Lets only so many requests run at a time; the others wait for their turn. Once stopped, nothing more is asked. */
export function atMost(limit: number) {
  let free = limit
  const waiting: (() => void)[] = []

  return {
    run: async <Answer>(ask: () => Promise<Answer>): Promise<Answer> => {
      if (free > 0) free--
      else await new Promise<void>(resolve => waiting.push(resolve))
      try {
        return await ask()
      } finally {
        // Whoever waits takes over the place.
        const next = waiting.shift()
        if (next) next()
        else free++
      }
    },
    stop: () => {
      free = -Infinity
      waiting.length = 0
    },
  }
}
