import { userTypes } from '../../app/core/constants.ts'
import type { StageInstance } from '../../app/modules/prc/records.ts'
import type { OrderStageRecord, Sent } from '../records.ts'
import { refuse, refuseAsMissing } from '../refusal.ts'
import { mayActAs, ownRecord, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../sessions.ts'

/** What people do on the stages of production orders. */
export const productionOrders: Service = ({ at, records: { orderStages, users } }) => {
  const { put, post } = at('vorkanta-production-order')

  function stageAt(caller: Caller, { instanceId, stageId }: { instanceId: string, stageId: string }) {
    const stage = ownRecord(caller, orderStages, stageId)
    return String(stage.subProductionId) === instanceId ? stage : refuseAsMissing()
  }

  const view = ({ id, operators }: OrderStageRecord): Sent<Pick<StageInstance, 'id' | 'operators'>> => ({
    id,
    operators: operators.map(({ userId, ...work }) => {
      const { id, vrkId, firstName, surname, imageId } = users.get(userId)
      return { ...work, user: { id, vrkId, firstName, surname, imageId } }
    }),
  })

  put('subProductions/:instanceId/stages/:stageId/actualDuration', ({ caller, params, body }) => {
    const stage = stageAt(caller, params)
    const own = stage.operators.find(operator => operator.userId === caller.user.id)
    requireRight(own !== undefined && !stage.archived && Boolean(own.workCompleted || stage.endTime))
    const actualDuration = body.number('actualDuration')
    if (actualDuration === null || actualDuration < 0) {
      refuse(400, 90, { en: 'The working duration is not valid.', it: 'La durata del lavoro non è valida.' })
    }
    Object.assign(own!, { actualDuration })
    return view(stage)
  })

  post('subProductions/:instanceId/stages/:stageId/completeOperatorWork', ({ caller, params, body }) => {
    const stage = stageAt(caller, params)
    requireRight(mayActAs(caller, userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR))
    const operator = stage.operators.find(({ userId }) => users.get(userId).vrkId === body.text('id')) ?? refuseAsMissing()
    if (operator.workCompleted) refuse(409, 91, { en: 'The activity has already ended.', it: 'L’attività è già terminata.' })
    Object.assign(operator, { status: 'COMPLETED', workCompleted: true, until: Date.now() })
  })
}
