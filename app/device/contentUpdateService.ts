import type { UpdateCheck } from './phone/updateCheck'
import { shallowRef } from 'vue'
import { deviceUtil } from './device'

/** The content is up to date, or has just been updated. */
export const nothingToUpdate = shallowRef(false)
export const connectionError = shallowRef(false)

const repeatAfter = 30_000

/** Phone only: updates the program's files when the server has a newer version. */
export async function checkUpdate(check: UpdateCheck) {
  await deviceUtil.ready
  const { runUpdate } = await import('./phone/updateCheck')
  const end = await runUpdate(check)
  nothingToUpdate.value = end === 'finished'
  connectionError.value = end === 'failed'
  if (connectionError.value) setTimeout(() => check.isAwaited() && void checkUpdate(check), repeatAfter)
}
