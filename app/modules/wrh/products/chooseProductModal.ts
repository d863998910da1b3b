import type { NewProduct, Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Whether the product is selected already; the dialog then shows a message. */
export type IsTaken = (product: Product) => boolean

/** Selects a stored product, optionally from one warehouse. */
export const stored = (isTaken: IsTaken, warehouse?: Warehouse) =>
  openDialog(() => import('./ChooseProductDialog.vue'), { isTaken, warehouse }) as Promise<Product | undefined>

/** Selects a stored product or creates a new one, which can be copied from `copySources`. */
export const storedOrNew = (isTaken: IsTaken, copySources: (Product | NewProduct)[]) =>
  openDialog(() => import('./ChooseProductDialog.vue'), { isTaken, copySources })
