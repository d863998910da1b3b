import type { PrcTemplate, SubProductionTemplate } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (subProduction: SubProductionTemplate | undefined, template: PrcTemplate, isClone = false) =>
  openDialog(() => import('./EditSubProductionDialog.vue'), { subProduction, template, isClone })

/** Edits a sub-production of a stored template with all its stages, or adds one if `subProduction` is missing. */
export const edit = (subProduction: SubProductionTemplate | undefined, template: PrcTemplate) => open(subProduction, template)
export const clone = (subProduction: SubProductionTemplate, template: PrcTemplate) => open(subProduction, template, true)
