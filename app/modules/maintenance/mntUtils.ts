import type { Role } from '@/core/records'
import { shallowRef } from 'vue'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { reported } from '@/core/server/server'
import { isSystemAdmin } from '@/core/session/authUserUtils'
import { getUser } from '@/core/session/vrkAuthenticationService'
import { getInstantiationRoles } from './MntPlannedActivitesService'

const planners = shallowRef<readonly Role[]>()
let isAsked = false

async function ask() {
  isAsked = true
  try {
    planners.value = (await getInstantiationRoles()).results
  } catch (error) {
    reported(error)
  } finally {
    isAsked = false
  }
}

/**
 * Whether the user may plan activities, by what is known now: a template that asks is drawn again once more is known.
 * However many cards ask, the server is asked once, and again after a failure.
 */
export function canUserScheduleActivity(): boolean {
  if (isSystemAdmin()) return true
  if (!planners.value && !isAsked) void ask()
  const own = getCurrentRouteRole()
  const held = own ? [own] : (getUser()?.vrkRoles.map(({ code }) => code) ?? [])
  return planners.value?.some(({ code }) => held.includes(code)) ?? false
}
