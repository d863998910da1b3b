import type { ListedOrder, NewProductionOrder, SubProduction } from '../orders/records'
import { holds } from '@/core/forms/ownChanges'
import { settledOf } from '../../prd/start/proposal'
import { getOrder, getOrders, getSubProduction } from '../ProductionOrderService'

// The answer to a start may be lost: before it is tried again, these look whether it has succeeded.

/** The waiting orders that look like the one that was sent. */
export async function findOrdersLike({ templateId, name, processOrder, sku }: NewProductionOrder) {
  const { results } = await getOrders({}, { templateId: [templateId], status: ['INSTANTIATED'] })
  return results.filter(found => found.name === name.trim() && found.sku?.code === sku?.code && holds(found.processOrder, processOrder))
}
/** Gives the one of them that holds all that was sent. */
export async function findOwnOrder(sent: NewProductionOrder, added: readonly ListedOrder[]) {
  const { outputItemsNumber, tags } = sent
  const orders = await Promise.all(added.map(({ id }) => getOrder(id)))
  return orders.find(order => holds(order, { outputItemsNumber, tags, ...settledOf(sent) }))
}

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
