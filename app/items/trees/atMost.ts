/** Lets only so many requests run at a time; the others wait for their turn, and those waiting when it is stopped are never made. */
export function atMost(limit: number) {
  let running = 0
  const waiting: (() => void)[] = []

  return {
    async run<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
      if (running >= limit) await new Promise<void>(resolve => waiting.push(resolve))
      running++
      try {
        return await ask()
      }
      finally {
        running--
        waiting.shift()?.()
      }
    },
    stop: () => void (waiting.length = 0),
  }
}
