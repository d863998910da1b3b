/*
 * Defines the actions for a sub-production, each with the condition that shows its button and the
 * function that it runs. The conditions combine the view, the shown stage and the state of the
 * sub-production. Pausing and finishing come from `stepOf`: `run` sends the step for the current
 * stage, and `isDone` reads the sub-production again to see whether it took effect. The other
 * actions open dialogs.
 */
import type { PageAction } from '../../prd/shared/run/actions'
import type { RunSituation } from '../../prd/shared/run/useRun'
import type { ProductionOrder, SubProduction } from '../orders/records'
import type { StageId, SubProductionId } from '../records'
import { refusalReported } from '@/core/server/server'
import * as editPrdSamplingModal from '../../prd/shared/samplings/editPrdSamplingModal'
import * as editPrdInstanceModal from '../editPrdInstanceModal'
import { getSubProduction, nextStageSubProductionInstance, pauseSubProductionInstance } from '../ProductionOrderService'
import * as startNewSubProductionModal from '../start/startNewSubProductionModal'
import { needsIntervention } from './subProductionStatus'

/** What determines the available actions. */
export interface Situation extends RunSituation {
  production: SubProduction
  order: Pick<ProductionOrder, 'item' | 'sku'>
}

type Step = (id: SubProductionId, stageId: StageId) => Promise<void>

/** An action on the current stage. Always reloads the page, as another user may have changed the stage before. */
const stepOf = (step: Step, isTaken: (now: SubProduction, stageId: StageId) => boolean) => ({
  // The step goes to the current stage, which may not be the one shown. Without a current stage
  // nothing is sent, but the result is true all the same. A rejected call is handed to
  // `refusalReported`, and if that returns normally, the page reloads too.
  async run({ production: { id, currentStage } }: Pick<Situation, 'production'>) {
    if (currentStage) await step(id, currentStage.id).catch(refusalReported)
    return true
  },
  // `currentStage` is the stage known before the step, while `isTaken` gets the state read now.
  // There must have been a current stage, as its id is used without a check.
  isDone: async ({ production: { id, currentStage } }: Pick<Situation, 'production'>) =>
    isTaken(await getSubProduction(id), currentStage!.id),
})

export const pauseStep = stepOf(pauseSubProductionInstance, ({ currentStage }) => currentStage?.status === 'PAUSED')
/**
 * Counts as done once another stage is current or none is. After a step on stage 1, both a current
 * stage 2 and null count, because undefined differs from the id too.
 */
export const finishStep = stepOf(nextStageSubProductionInstance, ({ currentStage }, stageId) => currentStage?.id !== stageId)

const isEditable = ({ production }: Pick<Situation, 'production'>) => !production.archived

/** All actions on a sub-production, in the order of the buttons. */
export const subProductionActions: readonly PageAction<Situation>[] = [
  {
    label: 'start_sub_production',
    icon: 'fa-play',
    place: 'steps',
    isShown: ({ view, production }) => view === 'running' && !production.instantiated,
    run: ({ production, order }) => startNewSubProductionModal.open(production, order.item.id, order.sku),
  },
  {
    label: 'pause',
    icon: 'fa-pause',
    place: 'steps',
    question: 'pause_stage_question',
    // Looks at the shown stage, so the button is missing while a stage that isn't ACTIVE is open.
    isShown: ({ view, stage }) => view === 'running' && stage?.status === 'ACTIVE',
    ...pauseStep,
  },
  {
    label: 'add_value',
    icon: 'fa-plus',
    place: 'steps',
    on: ({ stage }) => stage?.name,
    // In the running view the stage must be ACTIVE or PAUSED. In the `stages` view its status
    // doesn't matter, but the sub-production must not be archived. Other views don't offer the
    // action.
    isShown: ({ stage, ...at }) =>
      stage !== undefined && (at.view === 'running' ? ['ACTIVE', 'PAUSED'].includes(stage.status) : at.view === 'stages' && isEditable(at)),
    // `stage!` relies on `isShown`, which requires a stage.
    run: ({ stage, reloadStages }) => editPrdSamplingModal.create(stage!, reloadStages),
  },
  {
    label: 'finish_subproduction',
    icon: 'fa-flag',
    place: 'notice',
    question: 'complete_subproduction_question',
    // Looks at the current stage, so the notice appears whichever stage is shown.
    isShown: ({ view, production }) => view === 'running' && needsIntervention(production),
    ...finishStep,
  },
  {
    label: 'edit_stage',
    icon: 'fa-pencil',
    place: 'stage',
    isShown: at => at.stage !== undefined && isEditable(at),
    run: ({ production, stage, order }) => editPrdInstanceModal.editSubStage(production.id, stage!, undefined, order.item.id),
  },
  {
    label: 'edit_properties',
    icon: 'fa-pencil',
    place: 'properties',
    on: ({ production }) => production.name,
    // Needs at least one property; the archived flag counts only outside the running view.
    isShown: at => at.production.properties.length > 0 && (at.view === 'running' || isEditable(at)),
    run: ({ production }) => editPrdInstanceModal.editSubProduction(production, 'PROP'),
  },
  {
    label: 'edit_sub_production',
    icon: 'fa-pencil',
    place: 'production',
    // Opens the same dialog as `edit_production`. The two conditions on the view exclude each
    // other, so the buttons don't appear together.
    isShown: at => isEditable(at) && at.view === 'running',
    run: ({ production }) => editPrdInstanceModal.editSubProduction(production),
  },
  {
    label: 'edit_production',
    icon: 'fa-pencil',
    place: 'production',
    isShown: at => isEditable(at) && at.view !== 'running',
    run: ({ production }) => editPrdInstanceModal.editSubProduction(production),
  },
]
