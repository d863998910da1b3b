import type { ListedOrder, NewProductionOrder, SubProduction } from '../orders/records'
import { getOrder, getOrders, getSubProduction } from '../ProductionOrderService'

// The answer to a start may be lost: before it is tried again, these look whether it has succeeded.

const isWanted = ({ name, processOrder, sku }: NewProductionOrder, found: ListedOrder) =>
  found.name === name && (!processOrder || found.processOrder === processOrder) && (found.sku?.id ?? null) === (sku?.id ?? null)

/** Finds the order that was meant, among those that weren't there when its dialog began. */
export async function lookForOrder(templateId: NewProductionOrder['templateId']) {
  const waiting = async () => (await getOrders({}, { templateId: [templateId], status: ['INSTANTIATED'] })).results
  const before = new Set((await waiting()).map(({ id }) => id))
  return async (sent: NewProductionOrder) => {
    const order = (await waiting()).find(found => !before.has(found.id) && isWanted(sent, found))
    return order && getOrder(order.id)
  }
}

const crewOf = ({ stages }: SubProduction) => stages.map(({ operators }) => operators.map(({ user }) => user.vrkId).sort().join()).join(';')

/** Gives the sub-production if it runs with the people who were sent, and so wasn't started by somebody else. */
export async function lookForSubProduction(sent: SubProduction) {
  const now = await getSubProduction(sent.id)
  return now.instantiated && crewOf(now) === crewOf(sent) ? now : undefined
}
