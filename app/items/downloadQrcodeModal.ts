import type { GroupVrkId } from '@/core/ids'
import type { Item } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

type Printed = Pick<Item, 'id' | 'qrCodeId'>

const open = (item: Printed | null | undefined, customerId: GroupVrkId | null | undefined, marker: boolean) =>
  openDialog(() => import('./sheets/QrSheetDialog.vue'), { item, customerId, marker })

/** Prints the QR code of an item; without one the user chooses among all items, or those of a customer. */
export const openItems = (item?: Printed | null, customerId?: GroupVrkId | null) => open(item, customerId, false)
/** The same with the marker that augmented reality follows. */
export const openArItems = (item?: Printed | null, customerId?: GroupVrkId | null) => open(item, customerId, true)
