import { hasInjectionContext, inject, onScopeDispose, shallowReactive, shallowRef, watch } from 'vue'
import { isCodeLoadError } from '../codeLoadError'
import { dialogKey } from '../dialogs/dialogs'
import { reportUncaught } from '../uncaught'
import { isGoneFor, isRefusal, reported, ServerError } from './server'
import { mayLackChange, momentOf, nextMoment, whileShown } from './upToDate'

/**
 * Data from the server, and whether it is up to date. Assign `value` to show the answer to a save.
 *
 * - The answer to an earlier question (`of`, `page`) is never shown, and nothing older ever replaces something newer: neither an
 *   answer that may lack a change made since, nor a row of a slow list.
 * - In a dialog, nothing replaces by itself what is there, as the user may be changing it.
 * - What has failed is repeated by itself after a while, unless the server has refused it; the former value stays meanwhile.
 * - What the server calls deleted disappears.
 * - Whoever waits is told of a failure: by the place without data (`LoadFailed`), else in a toast.
 * - Nothing is asked once the component is gone.
 */
export interface Loaded<Value> {
  /** Undefined until there is an answer. */
  value?: Value
  /** The user waits for an answer; what refreshes itself doesn't show. */
  loading: boolean
  /** There is no value to show, as the last question has failed; also while it is asked again. */
  readonly failed: boolean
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

export interface LoadOptions<Value, Subject = unknown> {
  /** What the data is about: with another one the value goes and is loaded anew. With null there is nothing to ask for. */
  of?: () => Subject
  /** Which part of it is asked for: the former one stays until another one is there. */
  page?: () => unknown
  /** Pause between quiet loads in milliseconds; null while none are needed. */
  every?: number | ((shown: Value | undefined) => number | null | undefined)
  /** What the host has loaded already, and each newer version of it. */
  known?: () => Value | undefined
  /** Never replaced by itself, as the user may be changing it: the default in dialogs, except with `every`. */
  once?: boolean
}

interface Question {
  moment: number
  subject: unknown
  page: unknown
  sentAt: number
  isUnderWay: boolean
}

/** How long a repetition waits for the question under way, and after how long without an answer the value is out of date. */
const patience = 10_000
const refreshDelay = 500
const retryDelay = { page: 30_000, dialog: 5000 }

/** Loads data for as long as the calling component lives. The rules stand at `Loaded`. */
export function useLoad<Value, Subject = unknown>(
  ask: (subject: NonNullable<Subject>, shown: Value | undefined) => Promise<Value>,
  options: LoadOptions<Value, Subject> = {},
): Loaded<Value> {
  const isInDialog = hasInjectionContext() && inject(dialogKey, undefined) !== undefined
  const { of, page, every, known, once = isInDialog && every === undefined } = options

  const value = shallowRef<Value>()
  /** When the value was asked for or assigned, and when the last answer came. */
  let shownMoment = 0
  let receivedAt = 0
  /** When the question was asked that has failed last. */
  let failedMoment = 0
  let subject = of?.()
  let latest: Question | undefined
  /** Those who wait in `load`. */
  let waiting: { since: number; resolve: () => void }[] = []
  let isAlive = true

  /** Whether the value may be replaced by anybody but the host. */
  const isOpen = () => isAlive && of?.() !== null && (!once || value.value === undefined || waiting.length > 0)
  const isWanted = (question: Question) => isOpen() && question.subject === of?.() && question.page === page?.()

  /** When somebody wants it to be asked for, and from when on the pause until the next quiet load counts (`performance.now()`). */
  let wantedAt = Infinity
  let pauseStart = performance.now()
  let timer: ReturnType<typeof setTimeout> | undefined
  let lateTimer: ReturnType<typeof setTimeout> | undefined

  const ownPause = () => (typeof every === 'function' ? every(value.value) : every)
  /** Where another page was refused, the one that stands is brought up to date again. */
  const isRefused = () => isRefusal(loaded.reason) && isWanted(latest!)
  const retryPause = () => (loaded.reason === undefined || isRefused() ? Infinity : retryDelay[isInDialog ? 'dialog' : 'page'])

  /** The only way to ask: after `delay`, or earlier if it is due anyway, but not while the same question is under way. */
  function plan(delay = Infinity) {
    clearTimeout(timer)
    if (!isOpen()) {
      wantedAt = Infinity
      return settle()
    }
    const now = performance.now()
    wantedAt = Math.min(wantedAt, now + delay)
    const dueAt = Math.min(wantedAt, pauseStart + (ownPause() || retryPause()))
    const freeAt = latest?.isUnderWay && isWanted(latest) ? latest.sentAt + patience : now
    const left = Math.max(dueAt, freeAt) - now
    if (left <= 0) void send()
    else if (left < Infinity) timer = setTimeout(plan, left)
  }

  function tellLate() {
    lateTimer = undefined
    if (value.value !== undefined) loaded.lateSince ??= receivedAt
  }

  async function send() {
    const question = { moment: nextMoment(), subject: of?.(), page: page?.(), sentAt: performance.now(), isUnderWay: true }
    latest = question
    wantedAt = Infinity
    pauseStart = question.sentAt
    if (!once) lateTimer ??= setTimeout(tellLate, patience)
    plan()
    let isDone: boolean
    try {
      isDone = take(question, await ask(question.subject as NonNullable<Subject>, value.value))
    } catch (error) {
      isDone = fail(question, error)
    }
    question.isUnderWay = false
    // What was overtaken needs no repetition: the newer question brings what it lacks.
    plan(isDone || question !== latest ? undefined : 0)
  }

  /** Returns whether this answers the question; else it has to be asked again. */
  function take(question: Question, answer: Value) {
    const { moment } = question
    if (!isWanted(question) || moment < shownMoment) return false
    const isCurrent = !mayLackChange(moment)
    // Where nothing stands yet, an answer from before a save is better than none.
    if (isCurrent || (value.value === undefined && !once)) show(answer, moment)
    if (isCurrent) settle(once ? undefined : moment)
    return isCurrent
  }

  function fail(question: Question, error: unknown) {
    const { moment } = question
    const isOld = isRefusal(error) && (moment < shownMoment || mayLackChange(moment))
    if (!isWanted(question) || question !== latest || isOld) return false
    const isGone = isGoneFor(error)
    if (isGone) show(undefined, moment)
    failedMoment = moment
    Object.assign(loaded, { reason: error, isGone })
    if (waiting.length && !loaded.failed) reportUncaught(error)
    else if (!(error instanceof ServerError) && !isCodeLoadError(error)) console.error(error)
    // What has just failed isn't repeated at once, or its message would go again.
    wantedAt = Infinity
    pauseStart = performance.now()
    settle()
    return true
  }

  /** The only place that sets the value. What isn't the answer to a later question may lack what the failed one would have brought. */
  function show(now: Value | undefined, moment: number, isAnswer = true) {
    shownMoment = moment
    loaded.isGone = false
    if (isAnswer && moment > failedMoment) {
      receivedAt = Date.now()
      clearTimeout(lateTimer)
      lateTimer = undefined
      Object.assign(loaded, { reason: undefined, lateSince: undefined })
    }
    value.value = now
  }

  /** Lets those go on who have waited since before `moment`. */
  function settle(moment = Infinity) {
    const done = waiting.filter(({ since }) => since < moment)
    waiting = waiting.filter(wait => !done.includes(wait))
    loaded.loading = waiting.length > 0
    done.forEach(({ resolve }) => resolve())
  }

  /** Returns whether there is another subject, whose value isn't known yet. */
  function changeSubject() {
    if (subject === of?.()) return false
    subject = of?.()
    pauseStart = performance.now()
    showKnown()
    return value.value === undefined
  }
  function showKnown() {
    failedMoment = 0
    const now = known?.()
    show(now, momentOf(now))
  }

  const loaded: Loaded<Value> = shallowReactive({
    get value() {
      return value.value
    },
    set value(now) {
      // Who empties it asks anew.
      show(now, nextMoment(), now === undefined && value.value !== undefined)
    },
    get failed() {
      return value.value === undefined && loaded.reason !== undefined
    },
    loading: false,
    isGone: false,

    load() {
      changeSubject()
      loaded.loading = true
      const answered = new Promise<void>(resolve => waiting.push({ since: nextMoment(), resolve }))
      plan(0)
      return answered
    },
    refresh: () => plan(refreshDelay),
  })

  showKnown()
  if (of) watch(of, () => (changeSubject() ? void loaded.load() : plan()))
  if (known)
    watch(known, now => {
      const moment = momentOf(now)
      if (now !== undefined && isOpen() && moment > shownMoment) show(now, moment)
    })
  watch(ownPause, () => {
    pauseStart = performance.now()
    plan()
  })
  whileShown(loaded)
  onScopeDispose(() => {
    isAlive = false
    clearTimeout(lateTimer)
    plan()
  }, true)

  if (value.value === undefined) void loaded.load()
  else plan()
  return loaded
}

/** For data without a place of its own on the screen: that it can't be had is told once, in a toast. */
export const reportFailure = (loaded: Loaded<unknown>) =>
  watch(
    () => loaded.failed,
    hasFailed => hasFailed && reported(loaded.reason),
  )
