import { onScopeDispose, shallowRef } from 'vue'
import { soon } from './starting'

let last: Promise<unknown> = Promise.resolve()

/** Whether a large part of a long page draws itself: the first at once, the others one after another as soon as the browser is idle. */
export function useTurn(isFirst: boolean) {
  const isDrawn = shallowRef(isFirst)
  let isGone = false
  onScopeDispose(() => isGone = true)
  if (!isFirst) last = last.then(() => isGone ? undefined : soon()).then(() => isDrawn.value = true)
  return isDrawn
}
