import type { Group } from '../organisation/records'
import type { Page, Permission, RolePermission } from '../pages/pages'
import { modules, userTypes } from '../constants'
import { getOwnGroupInfo, getOwnGroupInfoValue } from '../organisation/GroupService'
import { permissionOf } from '../pages/pages'
import { currentPage, isReservedTo } from '../pages/routeRolesUtils'
import { isSalesAgent, isSimpleUser, isSuperAdmin, isSystemAdmin, moduleRole } from './authUserUtils'
import { answered } from './vrkAuthenticationService'

interface Test {
  /** Checks the permission with the data loaded so far; false if that is missing. */
  holds: () => boolean
  /** Loads the data that the check depends on. */
  needs?: () => Promise<unknown>
}

const onPageOf = (module: string): Test => ({ holds: () => currentPage.value?.module === module })

const ofGroup = (fits: (group: Group) => boolean): Test => ({
  holds: () => {
    const group = getOwnGroupInfoValue()
    return !isSuperAdmin() && group !== null && Boolean(group.modules.MNT) && fits(group)
  },
  needs: () => (isSuperAdmin() ? Promise.resolve() : getOwnGroupInfo()),
})

const core: Record<Exclude<Permission, RolePermission | `ROUTE.${RolePermission}`>, Test> = {
  'SUPER': { holds: isSuperAdmin },
  'SALES': { holds: isSalesAgent },
  'ADMIN': { holds: isSystemAdmin },
  'USER': { holds: isSimpleUser },
  'ROUTE.ADMIN': { holds: isReservedTo(userTypes.ADMIN) },
  'ADMIN-SERVICE-SUPPLIER': ofGroup(group => group.serviceSupplier && isSystemAdmin()),
  'SERVICE-SUPPLIER': ofGroup(group => group.serviceSupplier),
  'INTERNAL-MAINTENANCE': ofGroup(group => group.internalMaintenanceService),
  'SERVICE-SUPPLIER-AND-INTERNAL': ofGroup(group => group.serviceSupplier && group.internalMaintenanceService),
  'MAIN': onPageOf(modules.main),
  'MNT': onPageOf(modules.maintenance),
  'DCTX': onPageOf(modules.dctx),
  'PRD': onPageOf(modules.prd),
}

const moduleRoles = Object.values(userTypes).filter(code => code.startsWith('USER.'))

const tests = new Map<string, Test>([
  ...Object.entries(core),
  ...moduleRoles.flatMap((code): [string, Test][] => [
    [permissionOf(code), { holds: moduleRole(code), needs: () => answered }],
    [`ROUTE.${permissionOf(code)}`, { holds: isReservedTo(code) }],
  ]),
])

/** Whether the user has a permission, by the data loaded so far. Reactive: templates update when more is loaded. */
export const holds = (permission: Permission) => tests.get(permission)?.holds() ?? false

type Lists = Pick<Page, 'only' | 'except'>

const admits = ({ only, except }: Lists) => (!only || only.some(holds)) && !except?.some(holds)

/** Permissions that each shell (page layout) requires for all of its pages. */
const shells: Record<NonNullable<Page['shell']>, Lists> = {
  main: { except: ['SUPER', 'SALES'] },
  super: { only: ['SUPER', 'SALES'] },
}

/** Whether the user may enter a page, by the data loaded so far. */
export const mayEnter = (page: Page) => admits(page) && (!page.shell || admits(shells[page.shell]))

/** The same after loading the data that the check depends on. A permission whose data can't be loaded counts as missing. */
export async function mayEnterLater(page: Page): Promise<boolean> {
  if (page.shell && !admits(shells[page.shell])) return false
  const named = [...(page.only ?? []), ...(page.except ?? [])]
  await Promise.allSettled(named.map(async permission => tests.get(permission)?.needs?.()))
  return mayEnter(page)
}
