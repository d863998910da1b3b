import { onErrorCaptured } from 'vue'

/** In the framework's words, and in the numbers of the built program. */
const leavesHole = /setup function|render function|async component loader|component update|#runtime-(?:0|1|13|15)$/

/** Calls back when an error below the calling component has left a hole on the screen. */
export function onRenderFailure(callback: () => void) {
  onErrorCaptured((error, _, source) => {
    if (!leavesHole.test(source)) return
    console.error(error)
    callback()
    return false
  })
}
