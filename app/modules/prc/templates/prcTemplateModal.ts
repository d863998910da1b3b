import type { PrcTemplate } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (template?: PrcTemplate, isClone = false) =>
  openDialog(() => import('./EditPrcTemplateDialog.vue'), { id: template?.id, isClone })

/** Adds a new template if none is given. */
export const edit = (template?: PrcTemplate) => open(template)
export const clone = (template: PrcTemplate) => open(template, true)
