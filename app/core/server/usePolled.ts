import type { Loaded } from './useLoad'
import { onScopeDispose, shallowReactive, watch } from 'vue'
import { isGoneFor, reported, type RequestOptions, ServerError } from './server'

export interface Polled<Value> extends Loaded<Value> {
  /** The user waits for an answer; what goes on by itself doesn't show. */
  loading: boolean
  /** From when the value shown is, where a newer one should have come by now. */
  lateSince?: number
  /** Shows what something else has brought just now. */
  keep: (value: Value) => void
}

/** An answer that takes longer than this leaves the former value to age. */
const patience = 10_000

/**
 * Loads what a screen shows, and again after every period for as long as there is one. A turn begins when the one before
 * it is over; whatever the user asks for overtakes it. With `later` something else brings the first value.
 */
export function usePolled<Value>(ask: (options: RequestOptions) => Promise<Value>, period: () => number | null | undefined, { later = false } = {}): Polled<Value> {
  let newest = 0
  let isAsking = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let ageing: ReturnType<typeof setTimeout> | undefined
  let begun = Date.now()
  let answered = begun

  const age = () => void (polled.lateSince ??= answered)
  function stop() {
    clearTimeout(timer)
    clearTimeout(ageing)
  }
  function waitForNext() {
    stop()
    const pause = period()
    if (pause) timer = setTimeout(() => void run(true), Math.max(0, begun + pause - Date.now()))
  }

  function keep(value: Value, asked = Date.now()) {
    newest++
    isAsking = false
    answered = Date.now()
    begun = asked
    Object.assign(polled, { value, failed: false, loading: false, lateSince: undefined })
    waitForNext()
  }

  async function run(quiet: boolean): Promise<void> {
    stop()
    const turn = ++newest
    isAsking = true
    begun = Date.now()
    if (quiet) ageing = setTimeout(age, patience)
    else Object.assign(polled, { loading: true, failed: false })
    try {
      const value = await ask({ quiet })
      if (turn !== newest) return
      return keep(value, begun)
    }
    catch (error) {
      if (turn !== newest) return
      isAsking = false
      // Asked aloud, the shared answer to an ended session leads to the login.
      if (quiet && error instanceof ServerError && error.status === 401) return run(false)
      if (isGoneFor(error)) polled.value = undefined
      Object.assign(polled, { loading: false, failed: polled.value === undefined })
      age()
      reported(error)
    }
    waitForNext()
  }

  const polled: Polled<Value> = shallowReactive({ loading: false, failed: false, load: () => run(false), keep: value => keep(value) })
  watch(period, () => isAsking || waitForNext())
  onScopeDispose(() => {
    newest++
    stop()
  })
  if (later) waitForNext()
  else void polled.load()
  return polled
}
