import { actsAsOneOf } from '@/core/pages/actingRoles'
import { lookup } from '@/core/server/lookup'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getInstantiationRoles } from './MntPlannedActivitesService'

const planners = lookup(async () => (await getInstantiationRoles()).results, [])

/** Whether the user may plan activities. Reactive: false until the roles are loaded. */
export const canUserScheduleActivity = () => isSystemAdmin() || actsAsOneOf(planners.read())
