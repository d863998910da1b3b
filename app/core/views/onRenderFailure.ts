import { onErrorCaptured } from 'vue'

/** Matches Vue's error sources: descriptions in development, numeric codes in production builds. */
const renderErrors = /setup function|render function|async component loader|component update|#runtime-(?:0|1|13|15)$/

/** Calls back when a component below the calling one has failed to render, which leaves its place on the screen empty. */
export function onRenderFailure(callback: () => void) {
  onErrorCaptured((error, _, source) => {
    if (!renderErrors.test(source)) return
    console.error(error)
    callback()
    return false
  })
}
