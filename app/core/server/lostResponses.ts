import { getCurrentScope, onScopeDispose } from 'vue'

const reloads = new Set<() => void>()

/** Registers a reload for when the response to a write was lost, so that it may or may not be saved. Ends with the calling component. */
export function onLostResponse(load: () => void) {
  if (!getCurrentScope()) return
  reloads.add(load)
  onScopeDispose(() => reloads.delete(load))
}

/** Runs the registered reloads: the response to a write was lost. */
export const reloadAfterLostResponse = () => reloads.forEach(load => load())
