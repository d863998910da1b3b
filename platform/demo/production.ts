import { userTypes } from '../../app/core/constants.ts'
import { collection } from '../collection.ts'
import type { OrderStageRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import { hour } from '../times.ts'

export function createProduction({ users }: Organisation) {
  const now = Date.now()
  const operators = users.where(user => user.groupId === mainGroupId && user.roles.includes(userTypes.PRD_OPERATOR))
  const work: Partial<OrderStageRecord['operators'][number]>[] = [
    { status: 'COMPLETED', since: now - 6 * hour, until: now - hour, actualDuration: 4.75 * hour, workCompleted: true },
    { status: 'IN_PROGRESS', since: now - 3 * hour, actualDuration: 2.6 * hour },
    { status: 'PAUSED', since: now - 3 * hour, actualDuration: 1.2 * hour },
    { status: 'INACTIVE', since: now - 5 * hour, actualDuration: 0.4 * hour, currentlyInvolved: false },
  ]
  return {
    orderStages: collection<OrderStageRecord>(
      71_001,
      () => ({ groupId: mainGroupId, subProductionId: 70_001, archived: false, endTime: null, operators: [] }),
      [{ operators: operators.slice(0, 5).map(({ id }, index) => ({ userId: id, status: 'INACTIVE', currentlyInvolved: true, ...work[index] })) }],
    ),
  }
}
