import type { Page } from './pages'
import { shallowRef } from 'vue'
import { type RoleCode, userTypes } from '../constants'
import { permissionOf } from './pages'

/** The current page, updated by the router. */
export const currentPage = shallowRef<Page>()

/** The role that the current page is reserved to, which requests send as the acting role; null without a single one. */
export function getCurrentRouteRole(): RoleCode | null {
  const [permission, another] = currentPage.value?.only ?? []
  if (!permission || another) return null
  const roles = Object.values(userTypes).filter(code => code === userTypes.ADMIN || code.startsWith('USER.'))
  return roles.find(code => permissionOf(code) === permission) ?? null
}

export const isReservedTo = (code: RoleCode) => () => getCurrentRouteRole() === code

export const isSystemAdmin = isReservedTo(userTypes.ADMIN)

/** The role that limits search results; null for administrators, who find everything. */
export const getSearchRole = () => (isSystemAdmin() ? null : getCurrentRouteRole())

export const isMaintenanceAssistant = isReservedTo(userTypes.MNT_MAINTENANCE_ASSISTANCE)
export const isMaintenanceOperator = isReservedTo(userTypes.MNT_OPERATOR)
export const isDctxConsumer = isReservedTo(userTypes.DCTX_CONSUMER)
