import type { Role } from '@/core/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getList, post } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath('planned-maintenance', rest)

/** The roles whose holders may schedule an activity. */
export const getInstantiationRoles = () => getList<Role>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)
