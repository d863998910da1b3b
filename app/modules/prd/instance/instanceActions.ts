import type { ProductionInstance, StageId, StageInstance } from '../records'
import type { PageAction } from '../shared/run/actions'
import type { RunSituation } from '../shared/run/useRun'
import { refusalReported } from '@/core/server/server'
import { bomItemsOf } from '../end/manufacture'
import * as prdManufactureModal from '../end/prdManufactureModal'
import * as moveInstToLineModal from '../line/moveInstToLineModal'
import { deleteInstanceById, getInstanceById, nextStage, pauseProduction, resumeProduction } from '../ProductionService'
import * as editPrdInstanceModal from '../shared/edit/editPrdInstanceModal'
import * as editPrdSamplingModal from '../shared/samplings/editPrdSamplingModal'

/** What determines the available actions. */
export interface Situation extends RunSituation {
  production: ProductionInstance
  /** Whether the user acts as an operator of the line. */
  isOperator: boolean
  /** Whether the user has the warehouse module. */
  hasWarehouse: boolean
}

type Step = (id: ProductionInstance['id'], stageId: StageId) => Promise<void>

/** Changes the status of the current stage. If the server refuses, because another user was faster, the page reloads. */
const stepTo = (status: StageInstance['status'], step: Step): Pick<PageAction<Situation>, 'run' | 'isDone'> => ({
  async run({ production: { id, currentStage } }) {
    if (!currentStage) return
    await step(id, currentStage.id).catch(refusalReported)
  },
  isDone: async ({ production: { id, currentStage } }) =>
    (await getInstanceById(id)).stages.some(stage => stage.id === currentStage?.id && stage.status === status),
})

/** Always reloads, as the production may have ended even if the dialog was cancelled. */
const endProduction = async ({ production }: Situation) => {
  await prdManufactureModal.open(production)
  return true
}

const isRunning = ({ view, stage }: Situation, ...statuses: StageInstance['status'][]) =>
  view === 'running' && stage !== undefined && statuses.includes(stage.status)
const isLast = ({ production, stage }: Situation) => stage?.sequenceOrderNumber === production.stages.length
const isManufactured = ({ hasWarehouse, production }: Situation) => hasWarehouse && bomItemsOf(production).length > 0
const isEditable = ({ isOperator, production }: Situation) => !isOperator && !production.archived

/** All actions on a production, in the order of the buttons. */
export const instanceActions: readonly PageAction<Situation>[] = [
  {
    label: 'pause',
    icon: 'fa-pause',
    place: 'steps',
    question: 'pause_stage_question',
    isHarmless: true,
    isShown: at => isRunning(at, 'ACTIVE'),
    ...stepTo('PAUSED', pauseProduction),
  },
  {
    label: 'resume',
    icon: 'fa-play',
    place: 'steps',
    question: 'resume_stage_question',
    isHarmless: true,
    isShown: at => isRunning(at, 'PAUSED'),
    ...stepTo('ACTIVE', resumeProduction),
  },
  {
    label: 'next_stage',
    icon: 'fa-arrow-right',
    place: 'steps',
    question: 'next_stage_question',
    isShown: at => isRunning(at, 'ACTIVE') && !isLast(at),
    ...stepTo('CONCLUDED', nextStage),
  },
  {
    label: 'finish_production',
    icon: 'fa-flag',
    place: 'steps',
    question: 'complete_production_question',
    isShown: at => isRunning(at, 'ACTIVE') && isLast(at) && !isManufactured(at),
    ...stepTo('CONCLUDED', nextStage),
  },
  {
    label: 'finish_production',
    icon: 'fa-flag',
    place: 'steps',
    isShown: at => isRunning(at, 'ACTIVE') && isLast(at) && isManufactured(at),
    run: endProduction,
  },
  {
    label: 'add_value',
    icon: 'fa-plus',
    place: 'steps',
    on: ({ stage }) => stage?.name,
    isShown: at => isRunning(at, 'ACTIVE', 'PAUSED') || (at.view === 'stages' && at.stage !== undefined && isEditable(at)),
    run: ({ stage, reloadStages }) => editPrdSamplingModal.create(stage!, reloadStages),
  },
  {
    label: 'delete_production',
    icon: 'fa-trash',
    place: 'tools',
    question: 'delete_production_question',
    warn: 'delete_production_warn',
    isLast: true,
    isShown: at => !at.isOperator && (at.view === 'running' || !at.production.archived),
    run: ({ production }) => deleteInstanceById(production.id),
  },
  {
    label: 'edit_stage',
    icon: 'fa-pencil',
    place: 'stage',
    isShown: at => at.stage !== undefined && (at.isOperator ? at.stage.id === at.production.currentStage?.id : isEditable(at)),
    run: ({ production, stage }) => editPrdInstanceModal.editStage(production.id, stage!),
  },
  {
    label: 'edit_properties',
    icon: 'fa-pencil',
    place: 'properties',
    on: ({ production }) => production.processOrder,
    isShown: at => at.production.properties.length > 0 && (at.view === 'running' || isEditable(at)),
    run: ({ production }) => editPrdInstanceModal.editProduction(production, 'PROP'),
  },
  {
    label: 'edit_production',
    icon: 'fa-pencil',
    place: 'production',
    isShown: at => isEditable(at) || (at.isOperator && at.production.currentStage !== null),
    run: ({ production }) => editPrdInstanceModal.editProduction(production),
  },
  {
    label: 'move_to_other_line',
    icon: 'fa-exchange',
    place: 'production',
    isShown: at => !at.isOperator && at.view === 'running' && at.production.currentStage !== null,
    run: ({ production }) => moveInstToLineModal.open(production),
  },
  {
    label: 'carry_out_movements',
    icon: 'fa-exchange',
    place: 'notice',
    // Good pieces are booked under the SKU's code.
    isShown: ({ hasWarehouse, production }) => hasWarehouse && production.productMovementsCompleted === false && production.sku !== null,
    run: endProduction,
  },
]
