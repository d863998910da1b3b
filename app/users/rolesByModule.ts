import type { Role } from '@/core/records'
import { groupBy } from '@/core/browsers'
import { moduleOfRole } from '@/core/session/authUserUtils'

type SomeRole = Pick<Role, 'code'>

/** Some records hold a person's roles, others the associations to them. */
export type RoleEntry = SomeRole | { role: SomeRole }

export const codeOf = (entry: RoleEntry) => ('role' in entry ? entry.role.code : entry.code)

/** Modules in the order of their first role; platform roles belong to none. */
export const rolesByModule = (roles: readonly RoleEntry[]) => [...groupBy(roles.map(codeOf), moduleOfRole)]
