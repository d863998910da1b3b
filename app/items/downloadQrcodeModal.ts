import type { GroupVrkId } from '@/core/ids'
import type { Item, Sku } from './records'
import type { SheetKind } from './sheets/QrcodeService'
import { openDialog } from '@/core/dialogs/dialogs'

type Printed<Kind extends Item | Sku> = Pick<Kind, 'id' | 'qrCodeId'> | null

const open = (kind: SheetKind, record?: Printed<Item | Sku>, customerId?: GroupVrkId | null, marker = false) =>
  openDialog(() => import('./sheets/QrSheetDialog.vue'), { kind, record, customerId, marker })

/** Prints the QR code of an item; without one the user chooses among all items, or those of a customer. */
export const openItems = (item?: Printed<Item>, customerId?: GroupVrkId | null) => open('ITEM', item, customerId)
/** The same with the marker that augmented reality follows. */
export const openArItems = (item?: Printed<Item>, customerId?: GroupVrkId | null) => open('ITEM', item, customerId, true)
/** The same for SKUs. */
export const openSku = (sku?: Printed<Sku>) => open('SKU', sku)
