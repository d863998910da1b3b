import type { Action } from '@/core/views/ActionsMenu.vue'
import type { Product, Warehouse } from '../records'
import * as movementActionModal from '../movements/movementActionModal'
import * as wrhManufactureModal from '../movements/wrhManufactureModal'

/** Menu actions of a product in a warehouse. `changed` is called after a booking. */
export function stockActions(product: Product, warehouse: Warehouse, changed: () => void): Action[] {
  const opens = (open: (product: Product, warehouse: Warehouse) => Promise<true | undefined>) => async () => {
    if (await open(product, warehouse)) changed()
  }
  return [
    { label: 'manufacture', icon: 'fa-gears', separated: true, run: opens(wrhManufactureModal.open) },
    { label: 'picking', icon: 'fa-upload', separated: true, run: opens(movementActionModal.picking) },
    { label: 'deposit', icon: 'fa-download', run: opens(movementActionModal.deposit) },
  ]
}
