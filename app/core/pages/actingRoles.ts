import type { Role } from '../records'
import { getUser as getProfile } from '../session/vrkAuthenticationService'
import { getCurrentRouteRole } from './routeRolesUtils'

/** Whether the role of the page shown is among these or, on a page without one, any of the user's own. */
export function actsAsOneOf(roles: readonly Role[]): boolean {
  const role = getCurrentRouteRole()
  const acting = role ? [role] : (getProfile()?.vrkRoles.map(({ code }) => code) ?? [])
  return roles.some(({ code }) => acting.includes(code))
}
