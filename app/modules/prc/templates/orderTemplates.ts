/*
 * Connects the shared template pages to this module's order templates and builds the menus for
 * sub-production templates and their stages. Menu actions that change the structure get `reload`,
 * to fetch the whole template afterwards. Editing documents works differently: one shared function
 * opens the dialog and puts the resulting list into the object it was given, without a reload.
 */
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { TemplateKind } from '../../prd/shared/templates/templateKind'
import type { Document, DocumentDraft } from '../../dctx/records'
import type { PrcTemplate, PrcTemplateStage, SubProductionTemplate } from './records'
import { modules } from '@/core/constants'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'
import { moveActions, stageActions } from '../../prd/shared/templates/stageActions'
import { mayManageDocuments } from '../documents/documentRights'
import * as prcDocumentsModal from '../documents/prcDocumentsModal'
import * as PrcTemplatesService from '../PrcTemplatesService'
import { findPart, findStage } from './findPart'
import * as prcSubStageModal from './prcSubStageModal'
import * as prcTemplateModal from './prcTemplateModal'
import * as subProductionModal from './subProductionModal'

/**
 * The whole service module is passed as an object, so its exports must keep the names and
 * signatures that `TemplateKind` asks for.
 */
export const orderTemplates: TemplateKind<PrcTemplate> = {
  module: modules.prc,
  service: PrcTemplatesService,
  modal: prcTemplateModal,
}

/**
 * What templates, sub-productions and stages have in common here, so that one function can serve
 * all three.
 */
interface Documented {
  /** Replaced after saving. */
  documents: Document[]
}
async function editDocuments(
  owner: Documented,
  save: (documents: DocumentDraft[]) => Promise<Document[]>,
  find: () => Promise<Documented | undefined>,
) {
  // Without a result from the dialog the former list stays. `owner` is changed in place, so
  // callers must pass the object in use and not a copy. The reading function gives undefined if
  // the owner can't be found any more.
  owner.documents = (await prcDocumentsModal.open(owner.documents, save, async () => (await find())?.documents)) ?? owner.documents
}
export const editTemplateDocuments = (template: PrcTemplate) =>
  editDocuments(
    template,
    documents => PrcTemplatesService.saveDocuments(template.id, documents),
    () => PrcTemplatesService.getTemplateById(template.id),
  )
export const editPartDocuments = (part: SubProductionTemplate) =>
  editDocuments(
    part,
    documents => PrcTemplatesService.saveSubProductionDocuments(part.id, documents),
    () => findPart(part),
  )
/**
 * Stages are saved under their sub-production, so both ids are sent. The stage must be stored
 * already, as its id is used without a check.
 */
export const editStageDocuments = (stage: PrcTemplateStage, part: SubProductionTemplate) =>
  editDocuments(
    stage,
    documents => PrcTemplatesService.saveStageDocuments(part.id, stage.id!, documents),
    () => findStage(stage, part),
  )

/**
 * Gives a list of one action or none, which callers can spread into a menu. Without the right to
 * manage documents the entry is left out.
 */
const documentAction = (run: () => unknown): Action[] =>
  mayManageDocuments() ? [{ label: 'document_management', icon: 'fa-book', separated: true, run }] : []

/** Menu actions of a sub-production template. They reload the whole template, as the server renumbers its parts. */
export const partActions = (part: SubProductionTemplate, template: PrcTemplate, reload: () => unknown): Action[] => [
  { label: 'edit_subp_template', icon: 'fa-pencil', run: async () => (await subProductionModal.edit(part, template)) && reload() },
  { label: 'clone_subp_template', icon: 'fa-clone', run: async () => (await subProductionModal.clone(part, template)) && reload() },
  ...(part.readOnly
    ? []
    : [
        {
          label: 'delete_subp_template',
          icon: 'fa-trash',
          // The deletion is handed to `confirm` together with the question, and `reload` follows
          // only if the result is truthy.
          run: async () =>
            (await confirm(t('delete_subproduction_question'), () => PrcTemplatesService.deleteSubProduction(part.id))) && reload(),
        },
      ]),
  ...moveActions(
    part.sequenceOrderNumber,
    template.subProductionTemplates.length,
    {
      up: () => PrcTemplatesService.moveSubProductionUp(part.id),
      down: () => PrcTemplatesService.moveSubProductionDown(part.id),
    },
    reload,
  ),
  ...documentAction(() => editPartDocuments(part)),
]

/** The last stage of a sub-production can't be deleted. */
export const actionsOn = (stage: PrcTemplateStage, part: SubProductionTemplate, template: PrcTemplate, reload: () => unknown): Action[] =>
  stageActions(
    stage.sequenceOrderNumber,
    part.stages.length,
    {
      // The business unit is the item of the template, since a sub-production may have none of its
      // own. Below, `remove` is undefined for a single stage, while with two stages either has a
      // function to delete it.
      edit: () => prcSubStageModal.edit(stage, part, template.item.id),
      remove: part.stages.length > 1 ? () => PrcTemplatesService.deleteSubStage(part.id, stage.id!) : undefined,
      moves: {
        // Moving needs both ids and a stored stage, like deleting.
        up: () => PrcTemplatesService.moveSubStageUp(part.id, stage.id!),
        down: () => PrcTemplatesService.moveSubStageDown(part.id, stage.id!),
      },
    },
    reload,
    documentAction(() => editStageDocuments(stage, part)),
  )
