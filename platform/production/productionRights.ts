import type { RoleCode } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { itemTree } from '../items/itemTree.ts'
import { currentOperatorsOf } from '../orders/orderFigures.ts'
import { productionIdOf } from './productionCopies.ts'
import { currentStageOf } from './productionFigures.ts'
import { leaders, workers } from './productionNotices.ts'
import type { ItemRecord, ProductionRecord, Records, StageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing } from '../core/refusal.ts'
import { isAdmin, ownRecord, requireRight } from '../core/rights.ts'
import type { Caller } from '../core/sessions.ts'

export const stageEnded: Message = { en: 'This stage has ended in the meantime.', it: 'Nel frattempo questa fase è terminata.' }

/** Access rights to productions: for the roles of production on the line or business unit, and in orders also for the operators of a stage. */
export function productionRights({ items, orders, productions }: Pick<Records, 'items' | 'orders' | 'productions'>) {
  /** The item where a production runs: a line, or the business unit of an order. */
  const placeOf = ({ lineId, orderId }: ProductionRecord) => items.get(lineId ?? orders.get(orderId).itemId)

  /** Tells which items the caller may see. A `roleCode` in the query limits them to those on which he has that role. */
  function seenBy({ caller, query }: Call, among = workers) {
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    const asked = among.filter(role => role === query.text('roleCode'))
    const roles = asked.length ? asked : among
    return (item: ItemRecord) => item.groupId === caller.group.id && (isAdmin(caller) || rolesOn(item).some(role => roles.includes(role)))
  }

  const holds = (caller: Caller, place: ItemRecord, roles: readonly RoleCode[]) =>
    isAdmin(caller)
    || itemTree(items)
      .rolesOf(caller.user.id)(place)
      .some(role => roles.includes(role))
  const requireLeader = (caller: Caller, place: ItemRecord) => requireRight(holds(caller, place, leaders))
  const worksOn = ({ user }: Caller, stages: StageRecord[]) =>
    stages.some(stage => currentOperatorsOf(stage).some(({ userId }) => userId === user.id))

  function lineAt(call: Call<'id'>) {
    const line = ownRecord(call.caller, items, call.params.id)
    return line.type === 'LINE' && seenBy(call)(line) ? line : refuseAsMissing()
  }
  function runAt(call: Call, id: unknown = call.params.id) {
    const run = ownRecord(call.caller, productions, id)
    return seenBy(call)(placeOf(run)) || worksOn(call.caller, run.stages) ? run : refuseAsMissing()
  }
  const stageIn = (run: ProductionRecord, id: string) => run.stages.find(stage => String(stage.id) === id) ?? refuseAsMissing()
  function stageAt(call: Call, id: number) {
    const run = runAt(call, productionIdOf(id))
    return { run, stage: stageIn(run, String(id)) }
  }

  /** Operators may change the stage or production that they work on now, leaders everything that isn't archived. */
  function requireEditor({ caller }: Call, run: ProductionRecord, stage = currentStageOf(run)) {
    requireRight(!run.archived)
    if (holds(caller, placeOf(run), leaders)) return
    requireRight(run.orderId === null ? holds(caller, placeOf(run), workers) : worksOn(caller, stage ? [stage] : run.stages))
    if (!stage || stage.endTime) refuse(400, 92, stageEnded)
    requireRight(stage === currentStageOf(run))
  }

  return { placeOf, seenBy, holds, worksOn, requireLeader, lineAt, runAt, stageIn, stageAt, requireEditor }
}
