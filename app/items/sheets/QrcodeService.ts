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
  /** Those to print; without any all are, of the group itself or, for items, of one of its customers. */
  ids: (ItemId | SkuId)[]
  customerId?: GroupVrkId | null
  /** Side of a code in centimetres. */
  size: number
  /** Prints each code beside the marker that augmented reality follows. */
  marker: boolean
}

/** Where the server prints the codes as a PDF. */
export function sheetAddress({ kind, ids, customerId, size, marker }: Sheet) {
  const { path, key } = kinds[kind]
  return authorisedLink(path(), { dim: size, ...(ids.length ? { [key]: ids } : { all: true, groupId: customerId }), ...given({ marker }) })
}

/** Saves the sheet; a phone leaves that to its browser. */
export async function downloadPdf(sheet: Sheet) {
  if (deviceUtil.isDevice) return deviceUtil.openLink(sheetAddress(sheet))
  exportFile('qr-code.pdf', await getFile(sheetAddress(sheet)), 'application/pdf')
}
