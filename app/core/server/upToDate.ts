import { computed, getCurrentScope, onScopeDispose, shallowReactive } from 'vue'

interface Shown {
  /** Asks for it again, soon and quietly. */
  refresh: () => void
  /** From when the data is, once newer data is overdue. */
  lateSince?: number
}
const shown = shallowReactive(new Set<Shown>())

/** Keeps something up to date for as long as the calling component lives. `useLoad` does it for all that it loads. */
export function whileShown(part: Shown) {
  if (!getCurrentScope()) return
  shown.add(part)
  onScopeDispose(() => shown.delete(part))
}

/** Brings everything on the screen up to date: after a lost answer to a write, a gap in the notices, or a new login. */
export const refreshAll = () => shown.forEach(part => part.refresh())

/** For the user's "Reload": `load` asks at once for what he means by it, and all else on the screen follows. */
export function reloadAll(load: () => unknown) {
  refreshAll()
  load()
}

/** Since when something on the screen is out of date. */
export const outOfDateSince = computed(() => {
  const times = [...shown].flatMap(({ lateSince }) => lateSince ?? [])
  return times.length ? Math.min(...times) : undefined
})

let writes = 0
/** Called for every answer to a write. */
export const countWrite = () => void writes++
/** Data that was asked for before the latest of these writes may lack it. */
export const answeredWrites = () => writes
