import type { Loaded } from './useLoad'
import { onScopeDispose, shallowReactive, watch } from 'vue'
import { isGoneFor, reported, type RequestOptions, ServerError } from './server'

export interface Polled<Value> extends Loaded<Value> {
  /** The user is waiting for a response; background polling doesn't set this. */
  loading: boolean
  /** When the value was received; only set while a newer one is overdue. */
  lateSince?: number
  /** Sets a current value that was received in another way. */
  keep: (value: Value) => void
}

/** After this many milliseconds without a response, the previous value counts as outdated. */
const outdatedAfter = 10_000

/**
 * Polling: loads at once and then after every `period`, paused while that is null. Polls never overlap, and `load` supersedes
 * a poll under way. With `later` the first request is delayed by one period, as the first value comes from elsewhere.
 */
export function usePolled<Value>(
  ask: (options: RequestOptions) => Promise<Value>,
  period: () => number | null | undefined,
  { later = false } = {},
): Polled<Value> {
  let newest = 0
  let isAsking = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let outdatedTimer: ReturnType<typeof setTimeout> | undefined
  let startedAt = Date.now()
  let receivedAt = startedAt

  const markOutdated = () => void (polled.lateSince ??= receivedAt)
  function clearTimers() {
    clearTimeout(timer)
    clearTimeout(outdatedTimer)
  }
  function scheduleNext() {
    clearTimers()
    const pause = period()
    if (pause) timer = setTimeout(() => void run(true), Math.max(0, startedAt + pause - Date.now()))
  }

  function keep(value: Value, asked = Date.now()) {
    newest++
    isAsking = false
    receivedAt = Date.now()
    startedAt = asked
    Object.assign(polled, { value, failed: false, loading: false, lateSince: undefined })
    scheduleNext()
  }

  async function run(quiet: boolean): Promise<void> {
    clearTimers()
    const call = ++newest
    isAsking = true
    startedAt = Date.now()
    if (quiet) outdatedTimer = setTimeout(markOutdated, outdatedAfter)
    else Object.assign(polled, { loading: true, failed: false })
    try {
      const value = await ask({ quiet })
      if (call !== newest) return
      return keep(value, startedAt)
    } catch (error) {
      if (call !== newest) return
      isAsking = false
      // Expired session: without `quiet`, the default error handling leads to the login.
      if (quiet && error instanceof ServerError && error.status === 401) return run(false)
      if (isGoneFor(error)) polled.value = undefined
      Object.assign(polled, { loading: false, failed: polled.value === undefined })
      markOutdated()
      reported(error)
    }
    scheduleNext()
  }

  const polled: Polled<Value> = shallowReactive({
    loading: false,
    failed: false,
    isGone: false,
    refresh: () => void run(true),
    load: () => run(false),
    keep: value => keep(value),
  })
  watch(period, () => isAsking || scheduleNext())
  onScopeDispose(() => {
    newest++
    clearTimers()
  })
  if (later) scheduleNext()
  else void polled.load()
  return polled
}
