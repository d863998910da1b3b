import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Role } from '../../app/core/records.ts'
import type { Sent } from '../records.ts'

/** The tag that comes with each module role has the role's code as its text. */
const tagStart = 101

export const roles: Sent<Role>[] = Object.values(userTypes).map((code, index) => ({
  id: index + 1,
  code,
  editable: true,
  userCategory: code.includes('.') ? { id: tagStart + index, description: code, editable: false } : null,
}))

const byCode = new Map(roles.map(role => [role.code, role]))
export const roleOf = (code: RoleCode) => byCode.get(code)!

/** The module of a role; undefined for a platform role. */
export const moduleOf = (code: string) => code.split('.')[1]
export const isRoleCode = (code: string): code is RoleCode => byCode.has(code as RoleCode)
