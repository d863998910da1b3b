import type { PageResult, Role } from '@/core/records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, post } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath(modules.prd, rest)

/** The roles whose holders may start a production. */
export const getInstantiationRoles = () => get<PageResult<Role>>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)
