import type { Role } from '@/core/records'
import { groupBy } from '@/core/browsers'
import { moduleOfRole } from '@/core/session/authUserUtils'

type SomeRole = Pick<Role, 'code'>

/** Some records contain roles, others objects with a `role`. */
export type RoleEntry = SomeRole | { role: SomeRole }

export const codeOf = (entry: RoleEntry) => ('role' in entry ? entry.role.code : entry.code)

/** Groups role codes by module; undefined for roles of the platform. */
export const rolesByModule = (roles: readonly RoleEntry[]) => [...groupBy(roles.map(codeOf), moduleOfRole)]
