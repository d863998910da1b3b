import { computed, onScopeDispose, shallowRef, watch } from 'vue'

/** Now, by the device; one clock for all that counts up or down on the screen. */
const now = shallowRef(Date.now())
const tick = () => now.value = Date.now()

let readers = 0
let timer: ReturnType<typeof setInterval> | undefined

/** The device's time, for as long as the calling component lives. */
export function useNow() {
  if (!readers++) {
    tick()
    timer = setInterval(tick, 1000)
    // A phone that slept shows the right time at once.
    document.addEventListener('visibilitychange', tick)
  }
  onScopeDispose(() => {
    if (--readers) return
    clearInterval(timer)
    document.removeEventListener('visibilitychange', tick)
  })
  return now
}

/** How far the server's clock is ahead of the device's, by the newest answer that told; a device may be wrong by days. */
let lead = 0
export function readServerClock({ headers }: Response) {
  const time = Date.parse(headers.get('Date') ?? '')
  if (!Number.isNaN(time)) lead = time - Date.now()
}
/** For what is proposed and then stored. */
export const serverNow = () => new Date(Date.now() + lead)

/** The server's time, going on from the one that the newest answer named. */
export function useServerTime(answered: () => number) {
  const ahead = shallowRef(0)
  watch(answered, (time) => {
    tick()
    ahead.value = time - now.value
  }, { immediate: true })
  useNow()
  return computed(() => now.value + ahead.value)
}
