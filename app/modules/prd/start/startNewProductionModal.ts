import type { ProductionLine } from '../records'
import type { ProductionTemplate } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts a production on a line and returns it. Without a template the user selects one. */
export const open = (line: Pick<ProductionLine, 'id' | 'name'>, template?: ProductionTemplate) =>
  openDialog(() => import('./StartNewProductionDialog.vue'), { line, template })
