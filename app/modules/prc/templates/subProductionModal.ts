import type { PrcTemplate, SubProductionTemplate } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (subProduction: SubProductionTemplate | undefined, template: PrcTemplate, isClone = false) =>
  openDialog(() => import('./EditSubProductionDialog.vue'), { subProduction, template, isClone })

/** A part of a stored template, with all its stages; without any a new one is written. */
export const edit = (subProduction: SubProductionTemplate | undefined, template: PrcTemplate) => open(subProduction, template)
export const clone = (subProduction: SubProductionTemplate, template: PrcTemplate) => open(subProduction, template, true)
