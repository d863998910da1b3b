import { t } from './texts/translationsService'
import { showToast } from './toasts/toasts'

/** Error toast for lazily loaded code (a chunk) that can't be fetched: no connection, or a new version was deployed meanwhile. */
export const showCodeLoadError = () => showToast('error', t(navigator.onLine ? 'part_not_loaded' : 'part_needs_connection'))
