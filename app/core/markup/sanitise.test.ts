/*
 * Runs `sanitise` with a failing import of its sanitiser, so that the text-only fallback answers.
 */
import { expect, it, vi } from 'vitest'
import { sanitise } from './sanitise'

vi.mock('dompurify', () => {
  throw new TypeError('Lost on the way')
})

it("still shows the text when the sanitiser can't be loaded", async () => {
  const message = '<p>The press <b onclick="x()">is &lt;b&gt; locked</b><br>until 12:00</p><script>x()</script><img src=x onerror=x()>'
  // Trimmed, as the fallback puts a space before each `p`.
  expect((await sanitise(message)).trim()).toBe('The press is &lt;b&gt; locked until 12:00')
})
