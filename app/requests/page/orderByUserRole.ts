/*
 * Comparator for `Array.sort`: the lower rank of the role comes first, and names settle ties
 * without regard to case.
 */
import type { Role } from '@/core/records'
import { userTypes } from '@/core/constants'

interface Assistant {
  role: Pick<Role, 'code'>
  user: { firstName: string; surname: string }
}

/**
 * Roles with the same number are mixed and ordered by name alone, as with the four that share 4.
 */
const roleRanks: Partial<Record<string, number>> = {
  [userTypes.MNT_OPERATOR]: 1,
  [userTypes.MNT_MAINTENANCE_ASSISTANCE]: 2,
  [userTypes.MNT_SUPERVISOR]: 3,
  [userTypes.MNT_MANAGER]: 4,
  [userTypes.PRD_OPERATOR]: 4,
  [userTypes.PRD_SUPERVISOR]: 4,
  [userTypes.PRD_MANAGER]: 4,
}
/**
 * A code without an entry gets 0 and so sorts before rank 1.
 */
const rankOf = ({ role }: Assistant) => roleRanks[role.code] ?? 0

const compareNames = (first: string, second: string) => first.toLowerCase().localeCompare(second.toLowerCase())

/** Sorts assistants by role, then by name. */
export function orderByUserRole(first?: Assistant | null, second?: Assistant | null): number {
  if (!first || !second) return 0
  // `||` goes on to the next comparison only after a 0: 4 - 4 leads to the first names, 1 - 4 = -3
  // decides at once.
  return (
    rankOf(first) - rankOf(second)
    || compareNames(first.user.firstName, second.user.firstName)
    || compareNames(first.user.surname, second.user.surname)
  )
}
