import type { Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** What can stand at the end of a movement, and how the dialog asks for it. */
export type EndKind = 'WAREHOUSE' | 'CUSTOMER' | 'SUPPLIER'

/** What was searched for last: who chooses once more goes on from there. */
export interface EndSearch {
  latest?: { search: string; view: EndKind }
}

const open = (title: string, kinds: EndKind[], searched: EndSearch = {}, own?: Warehouse) =>
  openDialog(() => import('./ChooseEndDialog.vue'), { title, kinds, searched, own })

/** Goods never go to where they are. */
export const forPicking = (searched: EndSearch, own: Warehouse) =>
  open('choose_warehouse_or_customer', ['WAREHOUSE', 'CUSTOMER'], searched, own)
export const forDeposit = (searched: EndSearch) => open('choose_supplier', ['SUPPLIER'], searched)
export const warehouseOnly = async () => (await open('choose_warehouse', ['WAREHOUSE']))?.warehouse
