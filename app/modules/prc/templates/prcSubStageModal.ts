/*
 * Opens the stage dialog shared with the production module, with reading and saving bound to one
 * sub-production.
 */
import type { ItemId } from '@/core/ids'
import type { PrcTemplateStage, SubProductionTemplate } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { saveSubStage } from '../PrcTemplatesService'
import { findPart } from './findPart'

/** Edits a stage of a stored sub-production template. */
export const edit = (stage: PrcTemplateStage, subProduction: SubProductionTemplate, businessUnitId: ItemId) =>
  openDialog(() => import('../../prd/shared/templates/StageDialog.vue'), {
    stage,
    owner: subProduction,
    businessUnitId,
    // Reads the stages anew, since `subProduction` may be out of date. If it no longer exists, the
    // list is empty.
    readStages: async () => (await findPart(subProduction))?.stages ?? [],
    save: edited => saveSubStage(subProduction.id, edited),
  })
