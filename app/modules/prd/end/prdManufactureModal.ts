import type { ProductionInstance } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Ends a production, if it still runs, and books what it used up and made. Whatever is answered, it may have changed. */
export const open = (instance: ProductionInstance) => openDialog(() => import('./PrdManufactureDialog.vue'), { instance })
