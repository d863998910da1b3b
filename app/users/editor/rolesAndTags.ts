/*
 * Decides which roles a form offers, and keeps a user's tags in step with the roles. Both
 * functions return new lists and leave their arguments unchanged.
 */
import type { Group, User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import { isAlike } from '@/components/inputs/offeredTags'
import { type ModuleCode, userTypes } from '@/core/constants'
import { moduleOfRole } from '@/core/session/authUserUtils'

/** Available roles: administrator, and those of enabled modules. */
export const offeredRoles = (roles: Role[], modules: Group['modules']) =>
  roles.filter(({ code }) => code === userTypes.ADMIN || Boolean(modules[moduleOfRole(code) as ModuleCode]))

const tagsOf = (roles: Role[]) => roles.flatMap(role => role.userCategory ?? [])

type Tagged = Pick<User, 'vrkRoles' | 'categories'>

/** Updates the tags after a change of roles, since some roles have a tag. */
export function withRoles({ vrkRoles: before, categories = [] }: Tagged, after: Role[]): Required<Tagged> {
  const without = (roles: Role[], others: Role[]) => roles.filter(role => !others.some(other => other.id === role.id))
  const gone = tagsOf(without(before, after))
  // Tags are matched by description and not by id. Changing the role with tag `operators` to one
  // with `managers` turns `Office, operators` into `Office, managers`.
  const left = categories.filter(tag => !gone.some(isAlike(tag.description)))
  // Compared with `left` and not with `categories`, so a tag shared by a removed and an added role
  // is put back.
  const added = tagsOf(without(after, before)).filter(tag => !left.some(isAlike(tag.description)))
  return { vrkRoles: after, categories: [...left, ...added] }
}
