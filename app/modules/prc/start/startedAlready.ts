import type { NewProductionOrder, SubProduction } from '../orders/records'
import { byReading, findNew } from '@/core/forms/findNew'
import { holds } from '@/core/forms/merge'
import { settledOf } from '../../prd/start/proposal'
import { getOrder, getOrders, getSubProduction } from '../ProductionOrderService'

// The answer to a start may be lost: before it is tried again, these look whether it has succeeded.

/** The orders that look like the one that was sent, of which a list tells little. */
async function findSimilarOrders({ templateId, name, processOrder, sku }: NewProductionOrder) {
  const { results } = await getOrders({}, { templateId: [templateId] })
  return results.filter(found => found.name === name.trim() && found.sku?.code === sku?.code && holds(found.processOrder, processOrder))
}
const settledInOrder = (sent: NewProductionOrder) => ({ outputItemsNumber: sent.outputItemsNumber, tags: sent.tags, ...settledOf(sent) })
export const findStartedOrder = () => findNew(findSimilarOrders, settledInOrder, byReading(getOrder))

const crewOf = ({ stages }: SubProduction) =>
  stages
    .map(({ operators }) =>
      operators
        .map(({ user }) => user.vrkId)
        .sort()
        .join(),
    )
    .join(';')

/** Gives the sub-production if it was started with all that was sent, and so not by somebody else. */
export async function findStartedSubProduction(sent: SubProduction) {
  const now = await getSubProduction(sent.id)
  return now.instantiated && crewOf(now) === crewOf(sent) && holds(now, settledOf(sent)) ? now : undefined
}
