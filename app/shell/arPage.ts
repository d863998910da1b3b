import { openDialog } from '@/core/dialogs/dialogs'
import { authorisedLink } from '@/core/server/restUtils'
import { appConfig } from '@/core/settings'
import { deviceUtil } from '@/device/device'
import { cameraFailed } from './codeScanner'

/** Opens the augmented reality view, which shows data of an item on the marker beside its QR code. */
export async function openAr() {
  if (!(await deviceUtil.allowCamera())) return cameraFailed()
  const address = authorisedLink('ar/index.html', { ServerPath: appConfig.serverPath, ApiVersion: appConfig.version })
  return openDialog(() => import('./ArFrame.vue'), { address })
}
