import type { ProductionInstance } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Moves a running production to an idle line; true if it was moved. */
export const open = (instance: Pick<ProductionInstance, 'id' | 'processOrder' | 'sku'>) =>
  openDialog(() => import('./MoveInstToLineDialog.vue'), { instance })
