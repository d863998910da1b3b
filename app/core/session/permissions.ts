import type { Group } from '../organisation/records'
import type { Page, Permission, RolePermission } from '../pages/pages'
import { modules, userTypes } from '../constants'
import { getOwnGroupInfo, getOwnGroupInfoValue } from '../organisation/GroupService'
import { permissionOf } from '../pages/pages'
import { currentPage, isReservedTo } from '../pages/routeRolesUtils'
import { isSalesAgent, isSimpleUser, isSuperAdmin, isSystemAdmin, moduleRole } from './authUserUtils'
import { answered } from './vrkAuthenticationService'

interface Test {
  /** The answer by what is known now; what isn't known yet counts as no. */
  holds: () => boolean
  /** Brings what the answer depends on. */
  needs?: () => Promise<unknown>
}

const onPageOf = (module: string): Test => ({ holds: () => currentPage.value?.module === module })

const ofGroup = (fits: (group: Group) => boolean): Test => ({
  holds: () => {
    const group = getOwnGroupInfoValue()
    return !isSuperAdmin() && group !== null && Boolean(group.modules.MNT) && fits(group)
  },
  needs: () => isSuperAdmin() ? Promise.resolve() : getOwnGroupInfo(),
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

/** Whether a permission holds by what is known now; a template that asks is drawn again when more is known. */
export const holds = (permission: Permission) => tests.get(permission)?.holds() ?? false

type Lists = Pick<Page, 'only' | 'except'>

const admits = ({ only, except }: Lists) => (!only || only.some(holds)) && !except?.some(holds)

/** What the shells themselves ask of whoever enters one of their pages. */
const shells: Record<NonNullable<Page['shell']>, Lists> = {
  main: { except: ['SUPER', 'SALES'] },
  super: { only: ['SUPER', 'SALES'] },
}

/** Whether the user may enter a page, by what is known now. */
export const mayEnter = (page: Page) => admits(page) && (!page.shell || admits(shells[page.shell]))

/** The same once everything that the answer depends on is here; what can't be loaded counts as refused. */
export async function mayEnterLater(page: Page): Promise<boolean> {
  if (page.shell && !admits(shells[page.shell])) return false
  const named = [...page.only ?? [], ...page.except ?? []]
  await Promise.allSettled(named.map(async permission => tests.get(permission)?.needs?.()))
  return mayEnter(page)
}
