import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import type { UserAssociation } from '../records'
import { moduleOfRole } from '@/core/session/authUserUtils'

/** A role of a user on the item, as a row of the dialog. */
export interface Held {
  user: UserAssociation['user']
  role: Role
  /** False if it is inherited from a parent. */
  editable: boolean
}

export const heldIn = (associations: readonly UserAssociation[], module: string): Held[] =>
  associations.flatMap(({ user, roles }) =>
    roles.filter(({ role }) => moduleOfRole(role.code) === module).map(entry => ({ user, ...entry })),
  )

/** Adds roles of a user on the item; returns whether any of them is new. */
export function addRoles(associations: UserAssociation[], user: User, roles: readonly Role[]): boolean {
  const known = associations.find(association => association.user.vrkId === user.vrkId)
  const added = roles.filter(role => !known?.roles.some(entry => entry.role.id === role.id)).map(role => ({ role, editable: true }))
  if (known) known.roles.push(...added)
  else if (added.length) associations.push({ user, roles: added })
  return added.length > 0
}

export function removeRole(associations: UserAssociation[], { user, role }: Held) {
  const index = associations.findIndex(association => association.user.vrkId === user.vrkId)
  const association = associations[index]
  if (!association) return
  association.roles = association.roles.filter(entry => entry.role.id !== role.id)
  if (!association.roles.length) associations.splice(index, 1)
}
