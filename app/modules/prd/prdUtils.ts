import type { Role } from '@/core/records'
import { shallowRef } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { reported } from '@/core/server/server'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getUser } from '@/core/session/vrkAuthenticationService'
import { getInstantiationRoles } from './ProductionService'

const starters = shallowRef<readonly Role[]>([])
let asked: Promise<void> | undefined

/** They are asked for once; after a failure their next use asks again. */
function getStarters() {
  asked ??= getInstantiationRoles().then(
    ({ results }) => {
      starters.value = results
    },
    error => {
      asked = undefined
      reported(error)
    },
  )
  return starters.value
}

/**
 * Whether the user may start productions, as the role of the page shown or else as any of his own. It is no until the
 * answer is here; a template that asks is drawn again then.
 */
export function canUserStartProduction(): boolean {
  if (isSystemAdmin()) return true
  const role = getCurrentRouteRole()
  const acting = role ? [role] : (getUser()?.vrkRoles.map(({ code }) => code) ?? [])
  return getStarters().some(({ code }) => acting.includes(code))
}
