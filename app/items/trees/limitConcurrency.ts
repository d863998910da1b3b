/** Limits the number of simultaneous requests; others are queued. After `stop`, queued ones aren't sent. */
export function limitConcurrency(limit: number) {
  let free = limit
  const waiting: (() => void)[] = []

  return {
    run: async <Answer>(ask: () => Promise<Answer>): Promise<Answer> => {
      if (free > 0) free--
      else await new Promise<void>(resolve => waiting.push(resolve))
      try {
        return await ask()
      } finally {
        // The next one in the queue takes over the free slot.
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
