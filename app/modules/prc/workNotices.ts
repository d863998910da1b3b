import type { Activity, ProductionOrder, SubProduction } from './orders/records'
import { eventOf, moduleOf, type Notification } from '@/notifications/records'

/** Events that make shown orders, sub-productions and activities out of date. */
const events: readonly string[] = [
  'ORDER_END',
  'SUB_PRODUCTION_START',
  'SUB_PRODUCTION_END',
  'SUB_PRODUCTION_STAGE_ADVANCEMENT',
  'SUB_PRODUCTION_STAGE_START',
  'SUB_PRODUCTION_STAGE_END',
  'PRODUCTION_ORDER_ACTIVITY_START',
  'PRODUCTION_ORDER_ACTIVITY_END',
  'PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE',
]
const isProduction = (notice: Notification) => moduleOf(notice) === 'PRODUCTION'
const isWorkNotice = (notice: Notification) => isProduction(notice) && events.includes(eventOf(notice))
const isSame = (told: unknown, id: string | number) => String(told) === String(id)

/** `ORDER_END` has the order's id in `id`, the others in `productionOrderId`. */
export const concernsOrder = (notice: Notification, { id }: Pick<ProductionOrder, 'id'>) =>
  isWorkNotice(notice) && [notice.info.id, notice.info.productionOrderId].some(told => isSame(told, id))

export const concernsSubProduction = (notice: Notification, { id }: Pick<SubProduction, 'id'>) =>
  isWorkNotice(notice) && isSame(notice.info.subProductionId, id)

const isAbout = ({ info }: Notification, { productionOrder, subProduction, stage }: Activity) =>
  isSame(info.productionOrderId, productionOrder.id) && isSame(info.subProductionId, subProduction.id) && isSame(info.stageId, stage.id)
export const concernsActivity = (notice: Notification, shown: Activity) => isWorkNotice(notice) && isAbout(notice, shown)
/** Whether the user was removed from the stage. */
export const removesOperator = (notice: Notification, shown: Activity) =>
  isProduction(notice) && eventOf(notice) === 'SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL' && isAbout(notice, shown)
