import type { ModuleCode, RoleCode } from '../constants'
import type { Role } from '../records'
import { userTypes } from '../constants'
import { getOwnGroupInfoValue } from '../organisation/GroupService'
import { getUser as getSession } from './storedSession'
import { getUser as getProfile } from './vrkAuthenticationService'

interface RoleHolder {
  roles?: Role[]
  vrkRoles?: Role[]
}

const holds = (roles: Role[] | undefined, code: RoleCode) => roles?.some(role => role.code === code) ?? false

/** Checks a platform role of the given user, by default of the session. */
const platformRole =
  (code: RoleCode) =>
  (user: RoleHolder | null = getSession()) =>
    holds(user?.roles ?? user?.vrkRoles, code)

/** Checks a module role of the given user, by default of the profile; false while that is loading. */
export const moduleRole =
  (code: RoleCode) =>
  (user: RoleHolder | null = getProfile()) =>
    holds(user?.vrkRoles, code)

export const isLoggedUser = () => getSession() !== null

export const isSuperAdmin = platformRole(userTypes.SUPER_ADMIN)
export const isSalesAgent = platformRole(userTypes.SALES_AGENT)
export const isSystemAdmin = platformRole(userTypes.ADMIN)
export const isSimpleUser = platformRole(userTypes.USER)

export const isMaintenanceAssistant = moduleRole(userTypes.MNT_MAINTENANCE_ASSISTANCE)
export const isMaintenanceManager = moduleRole(userTypes.MNT_MANAGER)
export const isDctxConsumer = moduleRole(userTypes.DCTX_CONSUMER)
export const isDctxDocumentManager = moduleRole(userTypes.DCTX_MANAGER)
export const isPrdSupervisor = moduleRole(userTypes.PRD_SUPERVISOR)
export const isPrdManager = moduleRole(userTypes.PRD_MANAGER)
export const isTelManager = moduleRole(userTypes.TEL_MANAGER)
export const isRctManager = moduleRole(userTypes.RCT_MANAGER)

export function isYou(user: { vrkId: unknown } | null | undefined): boolean {
  const profile = getProfile()
  return profile !== null && user?.vrkId === profile.vrkId
}

/** Super administrators and sales agents, who have a separate shell (page layout). */
export const isPlatformStaff = () => isSuperAdmin() || isSalesAgent()

/** `MNT` in `USER.MNT.MNT_OPERATOR`. */
export const moduleOfRole = (code: string) => code.split('.')[1]

/** Production orders have no roles or activation of their own, but use those of production. */
export const moduleWithRoles = (code: ModuleCode) => (code === 'PRC' ? 'PRD' : code)

export function isModuleActiveForUser(code: ModuleCode, roles?: Role[]): boolean {
  const profile = getProfile()
  if (!profile || isPlatformStaff()) return false
  if (!isSystemAdmin()) return (roles ?? profile.vrkRoles).some(role => moduleOfRole(role.code) === moduleWithRoles(code))

  const group = getOwnGroupInfoValue()
  if (!group) return false
  const { modules, serviceSupplier, internalMaintenanceService } = group
  if (code === 'MFC') return serviceSupplier && Boolean(modules.MNT)
  if (code === 'MNT') return internalMaintenanceService && Boolean(modules.MNT)
  return Boolean(modules[moduleWithRoles(code)])
}
