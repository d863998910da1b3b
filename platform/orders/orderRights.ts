/*
 * Extends the rights on productions with checks that return the order or the part if the caller
 * may have it, and refuse otherwise.
 */
import type { Call } from '../core/api.ts'
import { productionRights } from '../production/productionRights.ts'
import type { ProductionRecord, Records } from '../records.ts'
import { type Message, refuse, refuseAsMissing } from '../core/refusal.ts'
import { ownRecord } from '../core/rights.ts'

const closed: Message = { en: 'This order is archived and can only be read.', it: 'Questo ordine è archiviato e in sola lettura.' }

/** Access rights to orders: for the roles of production on their business unit, and for the operators of their stages. */
export function orderRights(records: Records) {
  const { items, orders, productions } = records
  const rights = productionRights(records)

  function orderAt(call: Call, id: unknown = call.params.id) {
    const order = ownRecord(call.caller, orders, id)
    // Operators have no right to the order as such, so the stages of all its parts are searched
    // for their work.
    const stages = order.subProductionIds.flatMap(part => productions.get(part).stages)
    return rights.seenBy(call)(items.get(order.itemId)) || rights.worksOn(call.caller, stages) ? order : refuseAsMissing()
  }

  function partAt(call: Call, id: unknown = call.params.id) {
    const run = rights.runAt(call, id)
    // A production without an order is not a part, and is refused like a missing one.
    return run.orderId === null ? refuseAsMissing() : run
  }

  // Without a run nothing is refused.
  const requireOpen = (run?: ProductionRecord) => void (run?.archived && refuse(400, 98, closed))

  return { ...rights, orderAt, partAt, requireOpen }
}
