import type { PrcTemplate } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts an order and returns it. Without a template the user selects one. */
export const open = (template?: PrcTemplate) => openDialog(() => import('./StartNewOrderDialog.vue'), { template })
