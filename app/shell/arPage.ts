import { openDialog } from '@/core/dialogs/dialogs'
import { authorisedLink } from '@/core/server/restUtils'
import { appConfig } from '@/core/settings'
import { deviceUtil } from '@/device/device'
import { cameraFailed } from './codeScanner'

/** Shows what the modules know of an item on the marker beside its code, over the camera's picture. */
export async function openAr() {
  if (!(await deviceUtil.allowCamera())) return cameraFailed()
  const address = authorisedLink('ar/index.html', { ServerPath: appConfig.serverPath, ApiVersion: appConfig.version })
  return openDialog(() => import('./ArFrame.vue'), { address })
}
