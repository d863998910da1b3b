import type { UpdateCheck } from './phone/updateCheck'
import { shallowRef } from 'vue'
import { deviceUtil } from './device'

/** The content is current, or has just been replaced. */
export const nothingToUpdate = shallowRef(false)
export const connectionError = shallowRef(false)

const repeatAfter = 30_000

/** Phone only: replaces the program's content when the server has a newer one. */
export async function checkUpdate(check: UpdateCheck) {
  await deviceUtil.ready
  const { runUpdate } = await import('./phone/updateCheck')
  const end = await runUpdate(check)
  nothingToUpdate.value = end === 'finished'
  connectionError.value = end === 'failed'
  if (connectionError.value) setTimeout(() => check.isAwaited() && void checkUpdate(check), repeatAfter)
}
