import type { NewProduct, Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Whether the user is told that he has this product already, and has to choose another one. */
export type IsTaken = (product: Product) => boolean

/** One of the stored products, or only of those in a warehouse. */
export const stored = (isTaken: IsTaken, warehouse?: Warehouse) =>
  openDialog(() => import('./ChooseProductDialog.vue'), { isTaken, warehouse }) as Promise<Product | undefined>

/** Also one that is described here; it may be copied from those at hand. */
export const storedOrNew = (isTaken: IsTaken, atHand: (Product | NewProduct)[]) =>
  openDialog(() => import('./ChooseProductDialog.vue'), { isTaken, atHand })
