import type { ProductionLine } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts a production on a line, of a template that is chosen already or in the dialog; answers what runs then. */
export const open = (line: Pick<ProductionLine, 'id' | 'name'>, template?: ProductionTemplate) =>
  openDialog(() => import('./StartNewProductionDialog.vue'), { line, template })
