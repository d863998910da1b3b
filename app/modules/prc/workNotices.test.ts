import type { Notification } from '@/notifications/records'
import type { Activity } from './orders/records'
import { expect, it } from 'vitest'
import { concernsActivity, concernsOrder, concernsSubProduction, removesOperator } from './workNotices'

const notice = (event: string, info: object) => ({ type: { code: `VORKANTA.PRODUCTION.${event}` }, info }) as Notification
const part = { productionOrderId: 1, subProductionId: 2, stageId: 3 }
const shown = { productionOrder: { id: 1 }, subProduction: { id: 2 }, stage: { id: 3 } } as unknown as Activity

it.each<[event: string, info: object, order: boolean, subProduction: boolean, activity: boolean, takes: boolean]>([
  ['ORDER_END', { id: 1 }, true, false, false, false],
  ['ORDER_END', { ...part, id: 1 }, true, true, true, false],
  ['SUB_PRODUCTION_STAGE_ADVANCEMENT', { ...part, stageId: 4 }, true, true, false, false],
  // The server may send ids as strings.
  ['PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE', { productionOrderId: '1', subProductionId: '2', stageId: '3' }, true, true, true, false],
  ['SUB_PRODUCTION_END', { ...part, subProductionId: 5 }, true, false, false, false],
  ['SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL', part, false, false, false, true],
  ['SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL', { ...part, stageId: 4 }, false, false, false, false],
  ['SUB_PRODUCTION_STAGE_OPERATOR_INSERT', part, false, false, false, false],
  ['INSTANCE_END', { id: 1 }, false, false, false, false],
])('%s of %o', (event, info, order, subProduction, activity, takes) => {
  const told = notice(event, info)
  const id = (value: number) => ({ id: value as never })
  expect([
    concernsOrder(told, id(1)),
    concernsSubProduction(told, id(2)),
    concernsActivity(told, shown),
    removesOperator(told, shown),
  ]).toEqual([order, subProduction, activity, takes])
})
