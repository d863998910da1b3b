import { actsAsOneOf } from '@/core/pages/actingRoles'
import { lookup } from '@/core/server/lookup'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getInstantiationRoles } from './ProductionService'

const starterRoles = lookup(async () => (await getInstantiationRoles()).results, [])

/** Whether the user may start productions. Reactive: false until the roles are loaded. */
export const canUserStartProduction = () => isSystemAdmin() || actsAsOneOf(starterRoles.read())
