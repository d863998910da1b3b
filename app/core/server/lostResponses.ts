import { getCurrentScope, onScopeDispose } from 'vue'

const reloads = new Set<() => void>()

/** Loads what a screen shows again when nobody knows whether a change was saved; for as long as the calling component lives. */
export function onLostResponse(load: () => void) {
  if (!getCurrentScope()) return
  reloads.add(load)
  onScopeDispose(() => reloads.delete(load))
}

/** The answer to a change was lost. */
export const reloadAfterLostResponse = () => reloads.forEach(load => load())
