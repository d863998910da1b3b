/*
 * Leads from the camera to the dialog for an item or SKU. The text comes from the device's scanner
 * on iOS and from a dialog elsewhere, and is then read in the light of the user's own group. Each
 * step that fails ends the process.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { getOwnGroupInfo } from '@/core/organisation/GroupService'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { deviceUtil } from '@/device/device'
import * as chooseActionModal from '@/items/chooseActionModal'
import { readCode } from './scannedCode'

/** Scans a QR code, and shows the actions for its item or SKU. */
export async function qrcodeScanner() {
  const text = deviceUtil.isIos ? await deviceUtil.scanCode().catch(cameraFailed) : await readWithCamera()
  // Undefined means that there is nothing to read. An empty text goes on and ends in the warning
  // about an invalid code.
  if (text === undefined) return

  const group = await getOwnGroupInfo().catch(reported)
  if (!group) return
  const code = readCode(text, group)
  if (!code) return showToast('warning', t('invalid_qrcode'))

  if (code.sku) await chooseActionModal.openSku(code.sku)
  if (code.item) await chooseActionModal.openItem(code.item)
}

async function readWithCamera() {
  if (await deviceUtil.allowCamera()) return openDialog(() => import('./CodeScanner.vue'), {})
  return cameraFailed()
}

/**
 * Returns undefined so that it can stand in a `catch` or a `return`, and the caller sees the same
 * result as for a missing text.
 */
export function cameraFailed(error?: unknown) {
  console.warn('Camera permission error', error)
  showToast('error', t('camera_permission_error'))
  return undefined
}
