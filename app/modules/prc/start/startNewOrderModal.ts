import type { PrcTemplate } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts an order, from a template that is chosen already or in the dialog; answers the order. */
export const open = (template?: PrcTemplate) => openDialog(() => import('./StartNewOrderDialog.vue'), { template })
