import { userTypes } from '../app/core/constants.ts'
import type { GroupRecord, Records } from './records.ts'
import { refuseAsForbidden, refuseAsMissing } from './refusal.ts'
import type { Caller } from './sessions.ts'

export const isSuperAdmin = ({ role }: Caller) => role === userTypes.SUPER_ADMIN
export const isAdmin = ({ role }: Caller) => role === userTypes.ADMIN

export const isServedBy = (group: GroupRecord, supplier: GroupRecord) => group.supplierId === supplier.id
export const mayRead = ({ group: own }: Caller, group: GroupRecord) => group === own || isServedBy(group, own)

/** Administrators write in their own group and in the groups that it serves. */
export const mayWrite = (caller: Caller, group: GroupRecord) => isAdmin(caller) && mayRead(caller, group)

export const requireRight = (granted: boolean) => void (granted || refuseAsForbidden())

/** A group by either of its identifiers. */
export const groupOf = ({ groups }: Pick<Records, 'groups'>, id: string) =>
  groups.where(group => group.vrkId === id)[0] ?? groups.find(id)

/** The group that a request names, or else the caller's own. */
export function groupAsked(records: Records, caller: Caller, id: string) {
  const group = id ? groupOf(records, id) ?? refuseAsMissing() : caller.group
  requireRight(mayRead(caller, group) || isSuperAdmin(caller))
  return group
}
