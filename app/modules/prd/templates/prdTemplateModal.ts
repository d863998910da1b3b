import type { ProductionTemplate } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (template?: ProductionTemplate, isClone = false) =>
  openDialog(() => import('./EditTemplateDialog.vue'), { id: template?.id, isClone })

/** Adds a new template if none is given. */
export const edit = (template?: ProductionTemplate) => open(template)
export const clone = (template: ProductionTemplate) => open(template, true)
