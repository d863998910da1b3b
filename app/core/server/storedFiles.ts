import { deviceUtil } from '@/device/device'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'
import { getIfMarkup } from './server'

/**
 * Leaves a file to a phone's browser, by an address that carries the session. What could run there as a page,
 * and pass the session on, is saved instead.
 */
export async function openOnPhone(address: string, name: string) {
  const page = await getIfMarkup(address)
  if (!page) return deviceUtil.openLink(address)
  await deviceUtil.saveFile(name, page)
  showToast('info', t('file_saved_in_documents'))
}
