import type { PageResult, Role } from '@/core/records'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, post } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath('planned-maintenance', rest)

/** The roles whose holders may schedule an activity. */
export const getInstantiationRoles = () => get<PageResult<Role>>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)
