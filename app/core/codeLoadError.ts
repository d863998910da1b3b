import { t } from './texts/translationsService'
import { showToast } from './toasts/toasts'

/** How Chromium, Firefox, Safari and the program's own loader call lazily loaded code (a chunk) that can't be fetched. */
const causes = /dynamically imported module|Importing a module script failed|Unable to preload CSS/
export const isCodeLoadError = (error: unknown) => error instanceof Error && causes.test(error.message)

/** There is no connection, or a new version was deployed meanwhile. Firefox never asks again for code that it couldn't load once. */
export const codeLoadText = () => (navigator.onLine ? 'part_not_loaded' : 'part_needs_connection')
export const showCodeLoadError = () => showToast('error', t(codeLoadText()), undefined, { offersReload: navigator.onLine })
