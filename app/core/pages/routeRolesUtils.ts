import type { Page } from './pages'
import { shallowRef } from 'vue'
import { type RoleCode, userTypes } from '../constants'
import { permissionOf } from './pages'

/** The page shown now; the router keeps it. */
export const currentPage = shallowRef<Page>()

/** The role that the page shown now is reserved to, which is the role to act as on the server. */
export function getCurrentRouteRole(): RoleCode | null {
  const [permission, another] = currentPage.value?.only ?? []
  if (!permission || another) return null
  const roles = Object.values(userTypes).filter(code => code === userTypes.ADMIN || code.startsWith('USER.'))
  return roles.find(code => permissionOf(code) === permission) ?? null
}

export const isReservedTo = (code: RoleCode) => () => getCurrentRouteRole() === code

export const isSystemAdmin = isReservedTo(userTypes.ADMIN)

/** The role to search as. An administrator has none: he finds everything. */
export const getSearchRole = () => isSystemAdmin() ? null : getCurrentRouteRole()

export const isMaintenanceAssistant = isReservedTo(userTypes.MNT_MAINTENANCE_ASSISTANCE)
export const isMaintenanceOperator = isReservedTo(userTypes.MNT_OPERATOR)
export const isDctxConsumer = isReservedTo(userTypes.DCTX_CONSUMER)
