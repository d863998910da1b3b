import type { Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** What can stand at the end of a movement, and how the dialog asks for it. */
export type EndKind = 'WAREHOUSE' | 'CUSTOMER' | 'SUPPLIER'

const open = (title: string, kinds: EndKind[], own?: Warehouse) =>
  openDialog(() => import('./ChooseEndDialog.vue'), { title, kinds, own })

/** Goods never go to where they are. */
export const forPicking = (own: Warehouse) => open('choose_warehouse_or_customer', ['WAREHOUSE', 'CUSTOMER'], own)
export const forDeposit = () => open('choose_supplier', ['SUPPLIER'])
export const warehouseOnly = async () => (await open('choose_warehouse', ['WAREHOUSE']))?.warehouse
