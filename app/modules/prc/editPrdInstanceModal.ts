/*
 * Opens the editors for orders, sub-productions and stages. Each hands the shared `openRecord` or
 * `openStage` the record with two callbacks: `reread` fetches its present state, and `save` sends
 * the edited one. Stages go through one factory, which takes the function that reads them.
 */
import type { ItemId } from '@/core/ids'
import type { StageInstance } from '../prd/records'
import type { ProductionOrder, SubProduction } from './orders/records'
import type { StageId, SubProductionId } from './records'
import { type InstanceEditMode, openRecord, openStage, type StageEditMode } from '../prd/shared/edit/editPrdInstanceModal'
import { getActivityStage } from './PrcActivitiesService'
import {
  editProductionInstance,
  editSubProductionInstance,
  editSubStageInstance,
  getOrder,
  getStage,
  getSubProduction,
} from './ProductionOrderService'

/** These functions return the saved record. */
export const editOrder = (order: ProductionOrder, mode?: InstanceEditMode) =>
  openRecord(order, { reread: () => getOrder(order.id), save: edited => editProductionInstance({ ...edited, id: order.id }) }, mode)
/**
 * The id is set after the spread, so it wins over whatever id `edited` carries.
 */
export const editSubProduction = (subProduction: SubProduction, mode?: InstanceEditMode) =>
  openRecord(
    subProduction,
    { reread: () => getSubProduction(subProduction.id), save: edited => editSubProductionInstance({ ...edited, id: subProduction.id }) },
    mode,
  )

/** Operators who were removed from the stage aren't edited; the server keeps their work. */
export const withPresentOperators = <Stage extends Pick<StageInstance, 'operators'>>(stage: Stage): Stage => ({
  ...stage,
  operators: stage.operators?.filter(({ currentlyInvolved }) => currentlyInvolved !== false),
})

/** Items and operators can be chosen from the business unit. */
const stageEditor =
  (read: (id: SubProductionId, stageId: StageId) => Promise<StageInstance | undefined>) =>
  (id: SubProductionId, stage: StageInstance, mode?: StageEditMode, businessUnitId?: ItemId) =>
    openStage(
      withPresentOperators(stage),
      {
        // Filtered like the stage that was opened, so that removed operators don't come back with
        // the fresh copy. If the read yields nothing, that is passed on as it is.
        async reread() {
          const now = await read(id, stage.id)
          return now && withPresentOperators(now)
        },
        // `id` is the sub-production's; the stage is told by what `edited` contains.
        save: edited => editSubStageInstance(id, edited),
      },
      mode,
      { isSubInstance: true, businessUnitId },
    )

export const editSubStage = stageEditor(getStage)
export const editActivityStage = stageEditor(getActivityStage)
