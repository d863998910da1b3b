import type { ModuleCode } from '@/core/constants'
import { getUserRoles } from '@/core/organisation/enumsService'
import { moduleOfRole } from '@/core/session/authUserUtils'

/** Roles of a module. Requires the lists of `enumsService` to be loaded. */
export const rolesOfModule = (module: ModuleCode) =>
  getUserRoles()
    .filter(({ code }) => moduleOfRole(code) === module)
    .sort((first, second) => Number(first.id) - Number(second.id))
