import type { Notification } from './records'
import { onScopeDispose, shallowReactive } from 'vue'
import { latestOnly } from '@/core/server/latestOnly'
import { isGoneFor, reported, type RequestOptions, ServerError } from '@/core/server/server'
import { whileShown } from '@/core/server/upToDate'
import type { Loaded } from '@/core/server/useLoad'
import { listen, listenToGaps } from './NotificationService'

export interface LiveRecord<Value> extends Loaded<Value> {
  /** While the user waits for it; what goes on by itself doesn't show. */
  loading: boolean
  /** Shows what the server has answered to a change; a load that was under way is out of date. */
  keep: (value: Value) => void
}

interface LiveOptions<Id, Value> {
  ask: (id: Id, options: RequestOptions) => Promise<Value>
  /** Whether a notice makes what is shown out of date. */
  concerns: (notice: Notification, shown: Value) => boolean
  /** False once the record will change no more. */
  isLive?: (shown: Value) => boolean
  /** Between two quiet loads, in milliseconds. */
  period?: number
}

/** Notices of one event come in bursts, which end in one load; a burst without end still shows something. */
const calm = 300
const patience = 2000

/**
 * Makes the way to show one kind of record while others work on it: it is loaded again on the notices that concern it,
 * and now and then without a word. However many components show a record, it is asked for once.
 */
export function liveRecord<Id extends string | number, Value>({
  ask,
  concerns,
  isLive = () => true,
  period = 30_000,
}: LiveOptions<Id, Value>) {
  const shown = new Map<string, { live: LiveRecord<Value>; screens: number; check: () => void; stop: () => void }>()

  function start(id: Id, known?: Value) {
    const newest = latestOnly(async (options: RequestOptions, known?: Value) => {
      if (known !== undefined) return known
      const value = await ask(id, options)
      // To read a long answer takes a frame: what it changes comes with the next one.
      if (options.quiet) await new Promise(resolve => setTimeout(resolve))
      return value
    })
    let timer: ReturnType<typeof setTimeout> | undefined
    let joined: ReturnType<typeof setTimeout> | undefined
    let firstNotice = 0
    /** Came while the first answer was on its way, which may not know of it. */
    let early: Notification[] = []
    let isLeft = false
    let latest: Promise<void> | undefined

    const load = (quiet: boolean, known?: Value) => (latest = run(quiet, known))
    async function run(quiet: boolean, known?: Value): Promise<void> {
      clearTimeout(timer)
      clearTimeout(joined)
      joined = undefined
      early = []
      if (!quiet) Object.assign(live, { loading: true, failed: false })
      try {
        const value = await newest({ quiet }, known)
        // Overtaken: the newer load answers for all of this, also to whoever waits for it.
        if (value === undefined) return await latest
        Object.assign(live, { value, failed: false, isGone: false, loading: false })
        early.forEach(hear)
      } catch (error) {
        // Asked aloud, the shared answer to an ended session leads to the login.
        if (quiet && error instanceof ServerError && error.status === 401) return load(false)
        if (isGoneFor(error)) Object.assign(live, { value: undefined, isGone: true })
        Object.assign(live, { loading: false, failed: live.value === undefined })
        reported(error)
      }
      waitForNext()
    }
    function waitForNext() {
      if (!isLeft && (live.value === undefined || isLive(live.value))) timer = setTimeout(() => void load(true), period)
    }

    function keep(value: Value) {
      live.value = value
      void load(true, value)
    }

    const live: LiveRecord<Value> = shallowReactive({
      loading: false,
      failed: false,
      isGone: false,
      refresh: () => void load(true),
      load: () => load(false),
      keep,
    })

    function hear(notice: Notification) {
      if (live.value === undefined) return void early.push(notice)
      if (!concerns(notice, live.value)) return
      if (joined === undefined) firstNotice = Date.now()
      clearTimeout(joined)
      joined = setTimeout(() => void load(true), Math.min(calm, Math.max(0, firstNotice + patience - Date.now())))
    }
    const stopListening = listen(hear)
    const stopCatchingUp = listenToGaps(() => {
      if (live.value !== undefined && isLive(live.value)) void load(true)
    })
    if (known === undefined) void live.load()
    else {
      live.value = known
      waitForNext()
    }

    return {
      live,
      screens: 0,
      /** Of what nobody has asked for, no failure is told. */
      check: () => void load(live.value !== undefined),
      stop() {
        isLeft = true
        clearTimeout(timer)
        clearTimeout(joined)
        stopListening()
        stopCatchingUp()
      },
    }
  }

  /** For as long as the calling component lives. What a list has just brought needn't be asked for again. */
  return function useLive(id: Id, known?: Value): LiveRecord<Value> {
    const key = String(id)
    const entry = shown.get(key) ?? start(id, known)
    shown.set(key, entry)
    entry.screens++
    whileShown({ refresh: entry.check })
    onScopeDispose(() => {
      if (--entry.screens) return
      entry.stop()
      shown.delete(key)
    })
    return entry.live
  }
}
