import { withResolvers } from '../browsers'
import { shallowRef } from 'vue'

/** True while the splash covers the first page: what can't be seen yet leaves the line and the processor to it. */
export const isStarting = shallowRef(false)

const end = withResolvers<void>()

/** Resolves when the splash has gone. */
export const started = end.promise

export function endStart() {
  isStarting.value = false
  end.resolve()
}

/** Resolves when the browser has nothing else to do. */
export const whenIdle = () => new Promise<void>((resolve) => {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve())
  else setTimeout(resolve, 200)
})
