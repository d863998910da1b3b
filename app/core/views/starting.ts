import { withResolvers } from '../browsers'
import { shallowRef } from 'vue'
import { isAsking } from '../server/server'

/** True until the first page can be used: what can't be seen yet leaves the line and the processor to it. */
export const isStarting = shallowRef(false)

const end = withResolvers<void>()

/** Resolves when the first page can be used. */
export const started = end.promise

/** Resolves when the browser has nothing else to do. */
export const whenIdle = () => new Promise<void>((resolve) => {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve())
  else setTimeout(resolve, 200)
})

/** The browser may be busy for long, but nobody waits for what he has scrolled to. */
export const soon = () => Promise.race([whenIdle(), new Promise<void>(resolve => setTimeout(resolve, 300))])

/** Resolves when nobody waits for the browser or for the server. */
export async function whenQuiet() {
  do await whenIdle()
  while (isAsking())
}

/** Called when the splash has gone. The page beneath it may still wait for its data. */
export async function endStart() {
  await whenQuiet()
  isStarting.value = false
  end.resolve()
}
