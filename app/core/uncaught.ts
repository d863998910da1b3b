import type { App } from 'vue'
import { isCodeLoadError, showCodeLoadError } from './codeLoadError'
import { reported, ServerError } from './server/server'
import { t } from './texts/translationsService'
import { showToast } from './toasts/toasts'

/** Tells the user of a failure that nothing has caught, and logs it if it is a fault of the program. */
export function reportUncaught(error: unknown) {
  if (error instanceof ServerError) return reported(error)
  console.error(error)
  if (isCodeLoadError(error)) showCodeLoadError()
  else showToast('error', t('generic_error'))
}

export function handleUncaught(app: App) {
  app.config.errorHandler = reportUncaught
  addEventListener('unhandledrejection', event => {
    event.preventDefault()
    reportUncaught(event.reason)
  })
}
