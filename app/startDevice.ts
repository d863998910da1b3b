/*
 * Starts what the program needs on a phone: the back button, the display settings and the check
 * for updates. In a browser, `startDevice` returns at once.
 */
import { getDefaultChcpPath } from '@/core/server/restUtils'
import { closeTopLayer } from '@/core/dialogs/overlays'
import { isLoggedUser } from '@/core/session/authUserUtils'
import { t } from '@/core/texts/translationsService'
import { debug } from './core/log'
import { appConfig } from './core/settings'
import { checkUpdate } from './device/contentUpdateService'
import { deviceUtil } from './device/device'

/** What a phone needs once its bridge is ready; in a browser none of this happens. */
async function preparePhone() {
  // The calls below wait for this, so they have to stay after it.
  await deviceUtil.ready
  if (deviceUtil.isAndroid) {
    if (appConfig.ARenabled) deviceUtil.openInAppBrowser(appConfig.arWallLoginUrl)
    deviceUtil.setStatusBarColor('#222222')
  }
  deviceUtil.ignoreTextZoom()
  deviceUtil.setDefaultOrientation()
}

export function startDevice() {
  if (!deviceUtil.isDevice) return
  deviceUtil.onBack(closeTopLayer)
  // Not awaited, so the check for updates below starts without waiting for the bridge.
  void preparePhone()
  const { serverPath, playStoreUrl, appStoreUrl } = appConfig
  // Passed as a function, so that each call tells whether a user is logged in at that moment, not
  // at the start.
  const isAwaited = () => !isLoggedUser()
  void checkUpdate({ t, debug, descriptorUrl: getDefaultChcpPath(), serverPath, playStoreUrl, appStoreUrl, isAwaited })
}
