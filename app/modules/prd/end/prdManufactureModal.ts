import type { ProductionInstance } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Ends a production that is still running, and books its materials and products. Reload it afterwards even if the dialog was cancelled. */
export const open = (instance: ProductionInstance) => openDialog(() => import('./PrdManufactureDialog.vue'), { instance })
