import type { GroupVrkId, ItemId, SkuId } from '@/core/ids'
import { exportFile } from 'quasar'
import { authorisedLink, getModuleResourcePath, getResourcePath } from '@/core/server/restUtils'
import { getFile, given } from '@/core/server/server'
import { deviceUtil } from '@/device/device'

const kinds = {
  ITEM: { path: () => getResourcePath('qrCodes'), key: 'itemId' },
  SKU: { path: () => getModuleResourcePath('sku', 'qrCodes'), key: 'skuId' },
} as const
export type SheetKind = keyof typeof kinds

export interface Sheet {
  kind: SheetKind
  /** Records to print; empty: all of the group (or of the customer). */
  ids: (ItemId | SkuId)[]
  customerId?: GroupVrkId | null
  /** Size of a code in centimetres. */
  size: number
  /** Also prints the marker for augmented reality. */
  marker: boolean
}

/** URL of the PDF with the codes. */
export function sheetAddress({ kind, ids, customerId, size, marker }: Sheet) {
  const { path, key } = kinds[kind]
  return authorisedLink(path(), { dim: size, ...(ids.length ? { [key]: ids } : { all: true, groupId: customerId }), ...given({ marker }) })
}

/** Downloads the PDF; on a phone, in its browser. */
export async function downloadPdf(sheet: Sheet) {
  if (deviceUtil.isDevice) return deviceUtil.openLink(sheetAddress(sheet))
  exportFile('qr-code.pdf', await getFile(sheetAddress(sheet)), 'application/pdf')
}
