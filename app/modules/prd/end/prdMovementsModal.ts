import type { ProductionId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Lists the stock movements of a production. */
export const open = (id: ProductionId) => openDialog(() => import('./PrdMovementsDialog.vue'), { id })
