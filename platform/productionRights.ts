/*
 * Decides which lines and production runs a caller may see, and who may change a run. Roles are
 * looked up through the item tree on the line concerned, and administrators need none. The lookup
 * functions return a record or refuse it as missing, while requireLeader and requireEditor check
 * only roles and the state of the run, not whether it is in sight.
 */
import { type RoleCode, userTypes } from '../app/core/constants.ts'
import type { Call } from './api.ts'
import { itemTree } from './itemTree.ts'
import { productionIdOf } from './productionCopies.ts'
import { currentStageOf, workers } from './productionCourse.ts'
import type { ItemRecord, ProductionRecord, Records, StageRecord } from './records.ts'
import { refuseAsMissing } from './refusal.ts'
import { isAdmin, ownRecord, requireRight } from './rights.ts'
import type { Caller } from './sessions.ts'

const leaders: readonly RoleCode[] = [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR]

/** Who may see and do what on the lines: whoever holds a role of production on one. */
export function productionRights({ items, productions }: Pick<Records, 'items' | 'productions'>) {
  /** For one request; the role that it names narrows what is seen. */
  function seenBy({ caller, query }: Call) {
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    // A role code that is missing or not among the workers matches nothing, and then all their
    // roles count.
    const asked = workers.filter(role => role === query.text('roleCode'))
    const roles = asked.length ? asked : workers
    // Administrators skip the check of roles but not that of the group.
    return (item: ItemRecord) => item.groupId === caller.group.id && (isAdmin(caller) || rolesOn(item).some(role => roles.includes(role)))
  }

  const holds = (caller: Caller, lineId: number, roles: readonly RoleCode[]) =>
    isAdmin(caller) || itemTree(items).rolesOf(caller.user.id)(items.get(lineId)).some(role => roles.includes(role))
  const requireLeader = (caller: Caller, lineId: number) => requireRight(holds(caller, lineId, leaders))

  function lineAt(call: Call<'id'>) {
    const line = ownRecord(call.caller, items, call.params.id)
    return line.type === 'LINE' && seenBy(call)(line) ? line : refuseAsMissing()
  }
  function runAt(call: Call, id: unknown = call.params.id) {
    const run = ownRecord(call.caller, productions, id)
    return seenBy(call)(items.get(run.lineId)) ? run : refuseAsMissing()
  }
  const stageIn = (run: ProductionRecord, id: string) => run.stages.find(stage => String(stage.id) === id) ?? refuseAsMissing()
  function stageAt(call: Call, id: number) {
    // The run is derived from the stage's id, so a stage is found only if its run is in sight.
    const run = runAt(call, productionIdOf(id))
    return { run, stage: stageIn(run, String(id)) }
  }

  /** Operators change what they work on, the others whatever isn't archived. */
  function requireEditor({ caller }: Call, run: ProductionRecord, stage?: StageRecord) {
    const current = currentStageOf(run)
    // Without a given stage, it is enough that the run has a current one.
    const isAtWork = current !== undefined && (!stage || stage === current)
    // An archived run is closed to everyone, administrators included. A stage that isn't the
    // current one is left to the leaders.
    requireRight(!run.archived && (isAtWork ? holds(caller, run.lineId, workers) : holds(caller, run.lineId, leaders)))
  }

  return { seenBy, holds, requireLeader, lineAt, runAt, stageIn, stageAt, requireEditor }
}
