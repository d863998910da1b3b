import { t } from './texts/translationsService'
import { showToast } from './toasts/toasts'

/** For a part of the program that was lost on the way, or replaced by a newer one since this one was opened. */
export const showCodeLoadError = () => showToast('error', t(navigator.onLine ? 'part_not_loaded' : 'part_needs_connection'))
