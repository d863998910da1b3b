import type { NewProductionOrder, SubProduction } from '../orders/records'
import { byReading, findNew } from '@/core/forms/findNew'
import { holds } from '@/core/forms/merge'
import { allRows } from '@/core/server/allRows'
import { enteredValues } from '../../prd/start/proposal'
import { getOrder, getOrders, getSubProduction } from '../ProductionOrderService'

// After a lost response, these functions check whether the start has succeeded.

/** Finds candidates by the few fields that a list contains. */
async function findSimilarOrders({ templateId, name, processOrder, sku }: NewProductionOrder) {
  const orders = await allRows(page => getOrders(page, { templateId: [templateId] }))
  return orders.filter(found => found.name === name.trim() && found.sku?.code === sku?.code && holds(found.processOrder, processOrder))
}
const enteredOrderValues = (sent: NewProductionOrder) => ({
  outputItemsNumber: sent.outputItemsNumber,
  tags: sent.tags,
  ...enteredValues(sent),
})
export const findStartedOrder = () => findNew(findSimilarOrders, enteredOrderValues, byReading(getOrder))

const operatorIdsOf = ({ stages }: SubProduction) =>
  stages
    .map(({ operators }) =>
      operators
        .map(({ user }) => user.vrkId)
        .sort()
        .join(),
    )
    .join(';')

/** Returns the sub-production if it was started with exactly these values, and not by another user. */
export async function findStartedSubProduction(sent: SubProduction) {
  const now = await getSubProduction(sent.id)
  return now.instantiated && operatorIdsOf(now) === operatorIdsOf(sent) && holds(now, enteredValues(sent)) ? now : undefined
}
