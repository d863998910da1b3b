import { computed, onScopeDispose, shallowRef, watch } from 'vue'

/** Device time, shared by all timers and countdowns on the screen. */
const now = shallowRef(Date.now())
const tick = () => (now.value = Date.now())

let readers = 0
let timer: ReturnType<typeof setInterval> | undefined

/** Updates `now` every second while the calling component lives. */
function useTicks() {
  if (!readers++) {
    tick()
    timer = setInterval(tick, 1000)
    // Update immediately when a phone wakes up.
    document.addEventListener('visibilitychange', tick)
  }
  onScopeDispose(() => {
    if (--readers) return
    clearInterval(timer)
    document.removeEventListener('visibilitychange', tick)
  })
}

/** Offset of the server's clock in milliseconds, from the `Date` header of the latest response. A device's clock may be wrong by days. */
let clockOffset = 0
export function readServerClock({ headers }: Response) {
  const time = Date.parse(headers.get('Date') ?? '')
  if (!Number.isNaN(time)) clockOffset = time - Date.now()
}
/** Current server time, for default values that get stored. */
export const serverNow = () => new Date(Date.now() + clockOffset)
/** Reactive server time to the second, updated every second. */
export function useServerNow() {
  useTicks()
  return computed(() => now.value + clockOffset)
}

/** Reactive server time, which continues from the timestamp of the latest response. */
export function useServerTime(answered: () => number) {
  const ahead = shallowRef(0)
  watch(
    answered,
    time => {
      tick()
      ahead.value = time - now.value
    },
    { immediate: true },
  )
  useTicks()
  return computed(() => now.value + ahead.value)
}
