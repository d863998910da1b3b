/*
 * Builds the list of actions offered once an item or SKU has been found. Modules contribute
 * actions through `getOffers`; these are filtered by the roles held and by each action's own
 * `fits` test, and for items also by owner and active modules. The details page comes first and
 * needs no role here. Each choice binds the record and roles, so callers just call `run`.
 */
import type { ModuleCode } from '@/core/constants'
import type { Role } from '@/core/records'
import type { FoundAction } from './offers'
import type { Item, Sku } from './records'
import { getOwnGroupInfoValue, sameGroup } from '@/core/organisation/GroupService'
import { openPage } from '@/core/pages/openPage'
import { getOffers } from '@/core/pages/SideMenuService'
import { isModuleActiveForUser, isSystemAdmin } from '@/core/session/authUserUtils'

interface Choice {
  label: string
  run: () => unknown
}

/** Whether an item belongs to a customer. Only maintenance is available for such items. */
export function isCustomerItem({ ownerGroup }: Pick<Item, 'ownerGroup'>): boolean {
  const own = getOwnGroupInfoValue()
  // While the own group isn't known, an owner with a supplier is enough to count as a customer.
  return Boolean(ownerGroup?.supplier) && !(own && sameGroup(own, ownerGroup?.id))
}

/**
 * System admins pass without any role, unless the action sets `exceptAdmins`; then they need a
 * wanted role like others.
 */
const holdsOne = <Found>({ roles: wanted, exceptAdmins }: FoundAction<Found>, held: readonly Role[]) =>
  (!exceptAdmins && isSystemAdmin()) || held.some(({ code }) => wanted.includes(code))

const isMaintenance = (code: ModuleCode) => code === 'MNT'

/**
 * Maintenance counts as active through either of two modules, `MNT` or `MFC`.
 */
function isActive(code: ModuleCode, item: Item) {
  const roles = item.roleAssociations ?? []
  return isMaintenance(code)
    ? isModuleActiveForUser('MNT', roles) || isModuleActiveForUser('MFC', roles)
    : isModuleActiveForUser(code, roles)
}

/** Modules sorted by how likely they are needed beside a machine. */
const order: readonly ModuleCode[] = ['MNT', 'DCTX', 'PRD', 'PRC', 'TEL', 'RCT']

/** Actions for an item that was found by its QR code or beacon. */
export function itemChoices(item: Item): Choice[] {
  const roles = item.roleAssociations ?? []
  // Sorting comes before flattening, so a module's actions stay together in their own order. A
  // code that isn't in `order` has index -1 and would precede `MNT`.
  const offered = getOffers('itemActions')
    .sort((one, other) => order.indexOf(one.code) - order.indexOf(other.code))
    .filter(({ code }) => (isMaintenance(code) || !isCustomerItem(item)) && isActive(code, item))
    .flatMap(({ offer }) => offer)
    .filter(action => holdsOne(action, roles) && (action.fits?.(item) ?? true))
  return [
    { label: 'show_item_details', run: () => openPage({ name: 'itemDetails', params: { id: item.id } }) },
    ...offered.map(({ label, run }) => ({ label, run: () => run(item, roles) })),
  ]
}

/**
 * Unlike for items, the caller passes the roles, and the modules keep the order in which
 * `getOffers` returns them.
 */
export function skuChoices(sku: Sku, roles: readonly Role[]): Choice[] {
  const offered = getOffers('skuActions')
    .flatMap(({ offer }) => offer)
    .filter(action => holdsOne(action, roles) && (action.fits?.(sku) ?? true))
  return [
    { label: 'show_sku_details', run: () => openPage({ name: 'skuDetails', params: { id: sku.id }, query: { tab: 'DETAILS' } }) },
    ...offered.map(({ label, run }) => ({ label, run: () => run(sku, roles) })),
  ]
}
