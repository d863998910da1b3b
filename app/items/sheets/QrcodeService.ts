import type { GroupVrkId, ItemId } from '@/core/ids'
import { exportFile } from 'quasar'
import { authorisedLink, getResourcePath } from '@/core/server/restUtils'
import { getFile, given } from '@/core/server/server'
import { deviceUtil } from '@/device/device'

export interface Sheet {
  /** Those to print; without any all items are, of the group itself or of one of its customers. */
  itemIds: ItemId[]
  customerId?: GroupVrkId | null
  /** Side of a code in centimetres. */
  size: number
  /** Prints each code beside the marker that augmented reality follows. */
  marker: boolean
}

/** Where the server prints the codes as a PDF. */
export const sheetAddress = ({ itemIds, customerId, size, marker }: Sheet) => authorisedLink(getResourcePath('qrCodes'), {
  dim: size,
  ...itemIds.length ? { itemId: itemIds } : { all: true, groupId: customerId },
  ...given({ marker }),
})

/** Saves the sheet; a phone leaves that to its browser. */
export async function downloadPdf(sheet: Sheet) {
  if (deviceUtil.isDevice) return deviceUtil.openLink(sheetAddress(sheet))
  exportFile('qr-code.pdf', await getFile(sheetAddress(sheet)), 'application/pdf')
}
