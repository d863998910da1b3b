import { withResolvers } from '../browsers'
import { shallowRef } from 'vue'
import { isAsking } from '../server/server'

/** True until the first page can be used. Until then, work for what isn't visible yet should be postponed. */
export const isStarting = shallowRef(false)

const end = withResolvers<void>()

/** Resolves when the first page can be used. */
export const started = end.promise

/** Resolves when the browser has nothing else to do. */
export const whenIdle = () =>
  new Promise<void>(resolve => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => resolve())
    else setTimeout(resolve, 200)
  })

/** Like `whenIdle`, but after 300 ms at the latest, for content that the user may have scrolled to. */
export const soon = () => Promise.race([whenIdle(), new Promise<void>(resolve => setTimeout(resolve, 300))])

/** Resolves when the browser is idle and no request is pending. */
export async function whenQuiet() {
  do await whenIdle()
  while (isAsking())
}

/** Called when the splash screen has closed. The page may still be loading its data. */
export async function endStart() {
  await whenQuiet()
  isStarting.value = false
  end.resolve()
}
