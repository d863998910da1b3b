import type { Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Turns one unit of a product into other products; true once it is booked. */
export const open = (product: Product, warehouse: Warehouse) => openDialog(() => import('./ManufactureDialog.vue'), { product, warehouse })
