import type { ModuleCode } from '@/core/constants'
import { getUserRoles } from '@/core/organisation/enumsService'
import { moduleOfRole } from '@/core/session/authUserUtils'

/** The roles that a group's users can have in a module, once the lists of `enumsService` are here. */
export const rolesOfModule = (module: ModuleCode) =>
  getUserRoles()
    .filter(({ code }) => moduleOfRole(code) === module)
    .sort((first, second) => Number(first.id) - Number(second.id))
