import { effectScope, getCurrentScope, hasInjectionContext, inject, onScopeDispose, shallowReactive, shallowRef, watch } from 'vue'
import { isCodeLoadError } from '../codeLoadError'
import { dialogKey } from '../dialogs/dialogs'
import { isGoneFor, isRefusal, reported, ServerError } from './server'
import { answeredWrites, whileShown } from './upToDate'

/**
 * Data from the server, and whether it is up to date. Assign `value` to show the answer to a save.
 *
 * - The answer to an earlier question (`of`, `page`) is never shown, and one that may lack a change made since is asked for again.
 * - What has failed is repeated by itself, unless the server has refused it; the former value stays meanwhile.
 * - What the server calls deleted disappears.
 */
export interface Loaded<Value> {
  /** Undefined until there is an answer. */
  value?: Value
  /** The user waits for an answer; what refreshes itself doesn't show. */
  loading: boolean
  /** The last question has failed, and there is no value to show. */
  failed: boolean
  /** Why the last question has failed. */
  reason?: unknown
  /** The record was deleted, or the user has lost access to it. */
  isGone: boolean
  /** From when the value is, once a newer one is overdue. */
  lateSince?: number
  /** Asks now, and resolves when the answer, or a newer one, is shown or has failed. */
  load: () => Promise<void>
  /** Asks soon and quietly, once for all that happens within half a second. */
  refresh: () => void
}

export interface LoadOptions<Value> {
  /** What the data is about: with another one the value goes and is loaded anew. */
  of?: () => unknown
  /** Which part of it is asked for: the former one stays until another one is there. */
  page?: () => unknown
  /** Pause between quiet loads in milliseconds; null while none are needed. */
  every?: number | ((shown: Value | undefined) => number | null | undefined)
  /** What the host has loaded already, and each newer version of it. */
  known?: () => Value | undefined
  /** Never replaced by itself, as the user may be changing it: the default in dialogs, except with `every`. */
  once?: boolean
}

/** How long a repetition waits for the question under way, and after how long without an answer the value is out of date. */
const patience = 10_000
const refreshDelay = 500
const retryDelay = { page: 30_000, dialog: 5000 }

/** Loads data for as long as the calling component lives. The rules stand at `Loaded`. */
export function useLoad<Value>(ask: () => Promise<Value>, options: LoadOptions<Value> = {}): Loaded<Value> {
  const isInDialog = hasInjectionContext() && inject(dialogKey, undefined) !== undefined
  const { of, page, every, known, once = isInDialog && every === undefined } = options

  const value = shallowRef(known?.())
  let receivedAt = Date.now()
  /** Counts the values that came from elsewhere, such as from a save. */
  let assigned = 0
  const changes = () => answeredWrites() + assigned

  /** The newest question, until it is answered. */
  let underWay: { number: number; subject: unknown; page: unknown; sentAt: number } | undefined
  let latest = 0
  /** Number of the question whose answer is shown. */
  let shown = 0
  /** Those who wait for the answer to a question, or to a later one. */
  let waiting: { number: number; resolve: () => void }[] = []
  let isOver = false

  type Timer = 'repeat' | 'refresh' | 'late' | 'afterCurrent'
  const timers = new Map<Timer, ReturnType<typeof setTimeout>>()
  function stop(name: Timer) {
    clearTimeout(timers.get(name))
    timers.delete(name)
  }
  /** Starts a timer that isn't running yet. */
  const start = (name: Timer, delay: number, action: () => unknown) =>
    void (timers.has(name) || timers.set(name, setTimeout(action, delay)))

  const isWanted = ({ number, subject, page: asked }: NonNullable<typeof underWay>) =>
    !isOver && subject === of?.() && asked === page?.() && number > shown

  function show(now: Value | undefined) {
    value.value = now
    receivedAt = Date.now()
    stop('late')
    Object.assign(loaded, { failed: false, reason: undefined, isGone: false, lateSince: undefined })
  }

  function fail(error: unknown) {
    const isGone = isGoneFor(error)
    if (isGone) show(undefined)
    const failed = value.value === undefined
    Object.assign(loaded, { failed, reason: error, isGone })
    if (!pause() && !isRefusal(error)) start('repeat', retryDelay[isInDialog ? 'dialog' : 'page'], askAgain)
    // A place without data shows the failure itself, and what refreshes itself is tried again.
    if (error instanceof ServerError) {
      if (loaded.loading && !failed) reported(error)
    } else if (!isCodeLoadError(error)) console.error(error)
  }

  function settle(number: number) {
    waiting.filter(wait => wait.number <= number).forEach(({ resolve }) => resolve())
    waiting = waiting.filter(wait => wait.number > number)
    loaded.loading = waiting.length > 0
  }

  const pause = () => (typeof every === 'function' ? every(value.value) : every)
  function planRepetition() {
    const delay = pause()
    stop('repeat')
    if (delay) start('repeat', delay, askAgain)
  }

  async function askNow() {
    planRepetition()
    stop('refresh')
    stop('afterCurrent')
    start('late', patience, () => value.value !== undefined && (loaded.lateSince = receivedAt))
    const question = { number: ++latest, subject: of?.(), page: page?.(), sentAt: Date.now() }
    underWay = question
    const before = changes()
    let isOutdated = false
    try {
      const answer = await ask()
      if (isWanted(question)) {
        isOutdated = before !== changes()
        if (!isOutdated || (value.value === undefined && !isInDialog)) {
          shown = question.number
          show(answer)
        }
        if (!isOutdated) settle(question.number)
      }
    } catch (error) {
      if (isWanted(question) && question === underWay) {
        fail(error)
        settle(question.number)
      }
    }
    if (question !== underWay || isOver) return
    underWay = undefined
    if (isOutdated || timers.has('afterCurrent')) void askNow()
  }

  /** Asks now, or after the same question that is under way, unless that has taken more than ten seconds. */
  function askAgain() {
    stop('repeat')
    if (underWay && isWanted(underWay)) start('afterCurrent', underWay.sentAt + patience - Date.now(), askNow)
    else void askNow()
  }

  const loaded: Loaded<Value> = shallowReactive({
    get value() {
      return value.value
    },
    set value(now) {
      assigned++
      show(now)
    },
    loading: false,
    failed: false,
    isGone: false,

    load() {
      loaded.loading = true
      const answered = new Promise<void>(resolve => waiting.push({ number: latest + 1, resolve }))
      askAgain()
      return answered
    },
    refresh() {
      if (!once || value.value === undefined) start('refresh', refreshDelay, askAgain)
    },
  })

  if (of)
    watch(of, () => {
      show(known?.())
      if (value.value === undefined) void loaded.load()
    })
  if (known) watch(known, now => now !== undefined && (loaded.value = now))
  watch(pause, planRepetition)
  whileShown(loaded)
  onScopeDispose(() => {
    isOver = true
    settle(Infinity)
    for (const name of timers.keys()) stop(name)
  }, true)

  if (value.value === undefined) void loaded.load()
  else planRepetition()
  return loaded
}

/** Gives a `useLoad` for what a dialog asks for later, after a choice of its user: it ends with the dialog. */
export function useLaterLoads() {
  const scope = getCurrentScope() ?? effectScope()
  return <Value>(ask: () => Promise<Value>) => scope.run(() => useLoad(ask, { once: true }))!
}

/** For data without a place of its own on the screen: that it can't be had is told once, in a toast. */
export const reportFailure = (loaded: Loaded<unknown>) =>
  watch(
    () => loaded.failed,
    hasFailed => hasFailed && reported(loaded.reason),
  )
