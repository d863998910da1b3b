import type { Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** The types of source or destination that the dialog offers. */
export type EndKind = 'WAREHOUSE' | 'CUSTOMER' | 'SUPPLIER'

/** The last search, restored when the dialog opens again. */
export interface EndSearch {
  latest?: { search: string; view: EndKind }
}

const open = (title: string, kinds: EndKind[], lastSearch: EndSearch = {}, own?: Warehouse) =>
  openDialog(() => import('./ChooseEndDialog.vue'), { title, kinds, lastSearch, own })

/** Excludes the warehouse that the goods are taken from. */
export const forPicking = (lastSearch: EndSearch, own: Warehouse) =>
  open('choose_warehouse_or_customer', ['WAREHOUSE', 'CUSTOMER'], lastSearch, own)
export const forDeposit = (lastSearch: EndSearch) => open('choose_supplier', ['SUPPLIER'], lastSearch)
export const warehouseOnly = async () => (await open('choose_warehouse', ['WAREHOUSE']))?.warehouse
