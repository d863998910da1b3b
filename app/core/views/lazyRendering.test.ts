/*
 * Checks the delay before queued parts are drawn, and that a cancelled one is left out.
 */
import { expect, it, vi } from 'vitest'
import { renderWhenIdle, cancelRendering } from './lazyRendering'

it('waits after a page was opened, then renders the parts that are still on it', async () => {
  vi.useFakeTimers()
  const [gone, ...others] = [vi.fn<() => void>(), vi.fn<() => void>(), vi.fn<() => void>()] as const
  for (const draw of [gone, ...others]) renderWhenIdle(draw)
  cancelRendering(gone)
  await vi.advanceTimersByTimeAsync(2500)
  for (const draw of others) expect(draw).not.toHaveBeenCalled()
  // Now 4500 ms have passed: more than the delay of 3000 ms plus the 300 ms that `soon` waits at
  // most.
  await vi.advanceTimersByTimeAsync(2000)
  for (const draw of others) expect(draw).toHaveBeenCalledOnce()
  expect(gone).not.toHaveBeenCalled()
  vi.useRealTimers()
})
