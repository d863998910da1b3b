import type { GroupVrkId } from '@/core/ids'
import type { Item, Sku } from './records'
import type { SheetKind } from './sheets/QrcodeService'
import { openDialog } from '@/core/dialogs/dialogs'

type Printed<Kind extends Item | Sku> = Pick<Kind, 'id' | 'qrCodeId'> | null

const open = (kind: SheetKind, record?: Printed<Item | Sku>, customerId?: GroupVrkId | null, marker = false) =>
  openDialog(() => import('./sheets/QrSheetDialog.vue'), { kind, record, customerId, marker })

/** Prints the QR code of an item; without one, the user chooses items, optionally of a customer. */
export const openItems = (item?: Printed<Item>, customerId?: GroupVrkId | null) => open('ITEM', item, customerId)
/** Also prints the marker for augmented reality. */
export const openArItems = (item?: Printed<Item>, customerId?: GroupVrkId | null) => open('ITEM', item, customerId, true)
/** Prints the QR code of a SKU, or of those that the user chooses. */
export const openSku = (sku?: Printed<Sku>) => open('SKU', sku)
