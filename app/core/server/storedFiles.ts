import { deviceUtil } from '@/device/device'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'
import { getIfMarkup } from './server'

/**
 * Opens a stored file in the phone's browser, by a URL that contains the access token. HTML and XML files, including SVG,
 * are saved instead: a script in them could leak the token.
 */
export async function openOnPhone(address: string, name: string) {
  const page = await getIfMarkup(address)
  if (!page) return deviceUtil.openLink(address)
  try {
    await deviceUtil.saveFile(name, page)
    showToast('info', t('file_saved_in_documents'))
  } catch (error) {
    console.warn('File', error)
    showToast('error', t('file_not_saved'))
  }
}
