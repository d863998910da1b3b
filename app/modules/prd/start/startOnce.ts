import type { ItemId } from '@/core/ids'
import type { NewProductionInstance, ProductionInstance } from '../records'
import { holds } from '@/core/forms/merge'
import { getLineById, startNewInstance } from '../ProductionService'
import { settledOf } from './proposal'

/** All that was sent, and begun since the first try. Only spans are compared: two clocks never agree. */
const isWanted = (sent: NewProductionInstance, running: ProductionInstance, sinceFirstTry: number) =>
  running.name === sent.name
  && running.sku?.id === sent.sku?.id
  && holds(running.processOrder, sent.processOrder)
  && holds(running, settledOf(sent))
  && running.now - running.startTime <= sinceFirstTry

/**
 * Starts a production on the line, once, however often it is tried: after a failure the answer alone may have been lost,
 * and then the production runs already.
 */
export function startOnce(lineId: ItemId) {
  let firstTry: number | undefined

  return async (proposal: NewProductionInstance): Promise<ProductionInstance> => {
    if (firstTry !== undefined) {
      const { currentProductionInstance: running } = await getLineById(lineId)
      if (running && isWanted(proposal, running, Date.now() - firstTry)) return running
    }
    firstTry ??= Date.now()
    return startNewInstance(proposal)
  }
}
