import type { ItemId } from '@/core/ids'
import type { NewProductionInstance, ProductionInstance } from '../records'
import { isYou } from '@/core/session/authUserUtils'
import { getLineById, startNewInstance } from '../ProductionService'

/** Begun by this user for the same work since the first try. Only spans are compared: two clocks never agree. */
const isWanted = ({ name, processOrder }: NewProductionInstance, running: ProductionInstance, sinceFirstTry: number) =>
  running.name === name && (!processOrder || running.processOrder === processOrder)
  && running.users.some(isYou) && running.now - running.startTime <= sinceFirstTry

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
