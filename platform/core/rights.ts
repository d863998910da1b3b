import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Collection, Row } from './collection.ts'
import type { GroupRecord, Records } from '../records.ts'
import { refuseAsForbidden, refuseAsMissing } from './refusal.ts'
import type { Caller } from './sessions.ts'

export const isSuperAdmin = ({ role }: Caller) => role === userTypes.SUPER_ADMIN
export const isAdmin = ({ role }: Caller) => role === userTypes.ADMIN

/** Whether the caller has one of the roles; administrators have the rights of them all. */
export const mayActAs = (caller: Caller, ...roles: RoleCode[]) => isAdmin(caller) || roles.some(role => caller.user.roles.includes(role))

export const isServedBy = (group: GroupRecord, supplier: GroupRecord) => group.supplierId === supplier.id
export const mayRead = (caller: Caller, group: GroupRecord) =>
  group === caller.group || isServedBy(group, caller.group) || isSuperAdmin(caller)

/** Administrators may write in their own group and in the groups that it serves as a supplier. */
export const mayWrite = (caller: Caller, group: GroupRecord) => isAdmin(caller) && mayRead(caller, group)

export const requireRight = (granted: boolean) => void (granted || refuseAsForbidden())

/** A record of the caller's group; for those of other groups the request ends with 404, as for missing ones. */
export function ownRecord<R extends Row & { groupId: number | null }>({ group }: Caller, rows: Collection<R>, id: unknown) {
  const row = rows.get(id)
  return row.groupId === group.id ? row : refuseAsMissing()
}

/** A group by its `vrkId` or its `id`. */
export const groupOf = ({ groups }: Pick<Records, 'groups'>, id: string) => groups.first(group => group.vrkId === id) ?? groups.find(id)

/** The group that a request names, or the caller's own if it names none; the caller must be allowed to read it. */
export function groupAsked(records: Records, caller: Caller, id: string) {
  const group = id ? (groupOf(records, id) ?? refuseAsMissing()) : caller.group
  requireRight(mayRead(caller, group))
  return group
}

export const userOf = ({ users }: Pick<Records, 'users'>, vrkId: unknown) => users.first(user => user.vrkId === vrkId)

/** The user whom a request names; `right` is the right that the caller needs in the user's group. */
export function userAsked(records: Records, caller: Caller, vrkId: string, right = mayRead) {
  const user = userOf(records, vrkId) ?? refuseAsMissing()
  requireRight(right(caller, records.groups.get(user.groupId)))
  return user
}
