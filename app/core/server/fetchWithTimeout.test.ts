import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getFile, post } from './server'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/** Mocks `fetch` with a streamed response. The delays, in seconds, are those before the headers and before each chunk. */
function serve(...silences: number[]) {
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    const after = (seconds: number) =>
      new Promise<void>((resolve, reject) => {
        setTimeout(resolve, seconds * 1000)
        signal?.addEventListener('abort', () => reject(signal.reason as Error))
      })
    const [head = 0, ...parts] = silences
    await after(head)
    return new Response(
      new ReadableStream({
        async pull(body) {
          const silence = parts.shift()
          if (silence === undefined) return body.close()
          await after(silence)
          body.enqueue(new Uint8Array(1))
        },
      }),
    )
  })
}

async function outcome(ask: () => Promise<unknown>) {
  const answer = ask().then(
    value => (value instanceof ArrayBuffer ? value.byteLength : 'done'),
    () => 'failed',
  )
  await vi.advanceTimersByTimeAsync(20 * 60_000)
  return answer
}

it('waits as long as an answer keeps coming, and for a save until it is through', async () => {
  serve(50, 50, 50, 50, 50)
  expect(await outcome(() => getFile('https://server/x'))).toBe(4)
  serve(61, 1)
  expect(await outcome(() => getFile('https://server/x'))).toBe('failed')
  serve(1, 1, 61)
  expect(await outcome(() => getFile('https://server/x'))).toBe('failed')

  serve(600)
  expect(await outcome(() => post('https://server/x'))).toBe('done')
  expect(await outcome(() => post('https://server/x', {}, {}, { mayGiveUp: true }))).toBe('failed')
  expect(vi.getTimerCount()).toBe(0)
})
