import type { ProductionInstance } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Moves what runs to a line that is free; answers whether it was moved. */
export const open = (instance: Pick<ProductionInstance, 'id' | 'processOrder' | 'sku'>) =>
  openDialog(() => import('./MoveInstToLineDialog.vue'), { instance })
