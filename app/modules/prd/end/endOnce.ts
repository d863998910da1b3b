import type { Manufacture } from '../../wrh/records'
import type { ProductionInstance } from '../records'
import { getInstanceById, nextStage, saveManufacture } from '../ProductionService'

/**
 * Ends a production and books what it used up and made, each of them once, however often it is tried: after a failure only
 * the server knows how far it came, since the answer alone may have been lost.
 */
export function endOnce({ id, endTime, currentStage }: Pick<ProductionInstance, 'id' | 'endTime' | 'currentStage'>) {
  let isEnded = endTime !== null
  let isBooked = false
  let isInDoubt = false

  async function runStep(step: () => Promise<void>) {
    isInDoubt = true
    await step()
    isInDoubt = false
  }

  /** Whether everything is booked. */
  async function isDone() {
    if (isInDoubt) {
      const now = await getInstanceById(id)
      isEnded = now.endTime !== null
      isBooked = now.productMovementsCompleted === true
      isInDoubt = false
    }
    return isBooked
  }

  return {
    isDone,

    async end() {
      await isDone()
      if (!isEnded) await runStep(() => nextStage(id, currentStage!.id))
      isEnded = true
    },

    /** Of a production that has ended. */
    async book(manufacture: Manufacture) {
      if (!(await isDone())) await runStep(() => saveManufacture(id, manufacture))
      isBooked = true
    },
  }
}
