/*
 * Tests how the roles of a user spread over a tree: those chosen on an item are imposed on the
 * items below, locked ones stay, and saving writes out inherited ones. `plantWith` builds a plant
 * with two units and takes over their existing roles; its `show` puts all ticks into words, so
 * that the whole state can be compared after each click. The roles offered for different owners
 * are tested as well.
 */
import type { RoleCode } from '@/core/constants'
import type { GroupVrkId } from '@/core/ids'
import type { Role } from '@/core/records'
import type { Item, OwnerGroup } from '../records'
import type { TreeNode } from './useTree'
import { expect, test } from 'vitest'
import { userTypes } from '@/core/constants'
import { rolesFor, roleTicks } from './roleTicks'
import { everyNode } from './useTree'

const { PRD_MANAGER, PRD_SUPERVISOR, MNT_MANAGER, MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE } = userTypes
const rolesOf = (...codes: RoleCode[]) => codes.map(code => ({ id: code, code }) as unknown as Role)
/**
 * Without a supplier and with its own maintenance, this owner restricts no roles, so `rolesFor`
 * plays a part only in tests that change the owner.
 */
const ownGroup = { id: 1, vrkId: 'own', supplier: null, internalMaintenanceService: true } as unknown as OwnerGroup

/** A plant with two units; `held` are the existing roles of the user. */
function plantWith(held: Partial<Record<'plant' | 'hall' | 'office', RoleCode[]>>, lockedRoles: RoleCode[] = []) {
  const nodeOf = (name: keyof typeof held, parent: TreeNode | null): TreeNode => ({
    item: { id: name, name, ownerGroup: ownGroup, roleAssociations: rolesOf(...(held[name] ?? [])) } as unknown as Item,
    parent,
    children: null,
    total: 0,
    pages: 0,
    isOpen: true,
    isLoading: false,
  })
  const plant = nodeOf('plant', null)
  // The units need the plant as their parent, so it is created first and gets its children
  // afterwards.
  const [hall, office] = (plant.children = [nodeOf('hall', plant), nodeOf('office', plant)])
  // Only the two production roles can be assigned here; other codes in `held` count as not
  // offered.
  const ticks = roleTicks({ roles: rolesOf(PRD_MANAGER, PRD_SUPERVISOR), lockedRoles: rolesOf(...lockedRoles) })
  // The choices start empty, so without this step nothing in `held` would be ticked.
  ticks.take(everyNode([plant]))
  // One text for each item, in the order plant, hall, office: first the tick of the item, then
  // those of its roles, manager before supervisor. `on on off` is a selected item with the manager
  // role alone.
  const show = () =>
    [plant, hall!, office!].map(node => [ticks.tick(node), ...ticks.offered(node).map(role => ticks.roleTick(node, role.code))].join(' '))
  return { plant, hall: hall!, office: office!, ticks, show }
}

test('what is selected above reaches everything beneath, and lets it go again', () => {
  const { plant, hall, ticks, show } = plantWith({ hall: [PRD_MANAGER] })
  expect(show()).toEqual(['off off off', 'on on off', 'off off off'])
  ticks.toggle(plant)
  expect(show()).toEqual(['on on on', 'imposed imposed imposed', 'imposed imposed imposed'])
  // Neither click has an effect, since what is imposed from above can't be removed below.
  ticks.toggle(hall)
  ticks.toggleRole(hall, PRD_MANAGER)
  expect(show()[1]).toBe('imposed imposed imposed')
  ticks.toggle(plant)
  // The hall's first role doesn't come back: selecting the plant had already released the choices
  // beneath it.
  expect(show()).toEqual(['off off off', 'off off off', 'off off off'])
})

test('a role that is free above can be given beneath', () => {
  const { plant, hall, ticks, show } = plantWith({ plant: [PRD_MANAGER] })
  // The hall inherits its selection and the manager role from the plant, so only the supervisor is
  // chosen on the hall itself.
  ticks.toggleRole(hall, PRD_SUPERVISOR)
  expect(show()).toEqual(['on on off', 'imposed imposed on', 'imposed imposed off'])
  // Each item is saved with its inherited roles, so the hall lists the manager role too.
  expect(ticks.associations([plant, hall]).map(({ item, roles }) => [item.id, ...roles.map(({ role }) => role.code)])).toEqual([
    ['plant', PRD_MANAGER],
    ['hall', PRD_MANAGER, PRD_SUPERVISOR],
  ])
  // The first click makes the role inherited and removes it from the hall; after the second, the
  // hall is therefore left without it.
  ticks.toggleRole(plant, PRD_SUPERVISOR)
  ticks.toggleRole(plant, PRD_SUPERVISOR)
  expect(show()).toEqual(['on on off', 'imposed imposed off', 'imposed imposed off'])
})

test('a role with pending work stays where it is held', () => {
  const { plant, hall, ticks, show } = plantWith({ hall: [PRD_MANAGER] }, [PRD_MANAGER])
  // The locked role blocks both the click on the item and the one on the role.
  ticks.toggle(hall)
  ticks.toggleRole(hall, PRD_MANAGER)
  expect(show()).toEqual(['off off off', 'locked locked off', 'off off off'])
  ticks.setAll([plant], true)
  expect(show()).toEqual(['on on on', 'locked locked imposed', 'imposed imposed imposed'])
  // While the plant has the role, the hall has no choice of its own. When the plant lets go,
  // `release` chooses the locked role on the hall again, so it remains selected.
  ticks.setAll([plant], false)
  expect(show()).toEqual(['off off off', 'locked locked off', 'off off off'])
})

test('only what is selected is saved', () => {
  const { plant, hall, office, ticks } = plantWith({ office: [PRD_SUPERVISOR] })
  // Plant and hall are passed as well, but they are neither selected nor hold other roles, so they
  // are left out.
  expect(ticks.associations([plant, hall, office])).toEqual([{ item: { id: 'office' }, roles: [{ role: rolesOf(PRD_SUPERVISOR)[0] }] }])
})

/**
 * A supplier makes this group a customer. It keeps the `vrkId` of `own`, which the second case
 * passes as the user's group. The supplier is checked before the maintenance flag, so all four
 * roles are offered there although the flag is false.
 */
const customer = { ...ownGroup, supplier: ownGroup, internalMaintenanceService: false }
test.each([
  ['a customer’s item, for people of the own group', customer, null, [MNT_MANAGER, MNT_MAINTENANCE_ASSISTANCE]],
  [
    'a customer’s item, for its own people',
    customer,
    'own' as GroupVrkId,
    [PRD_MANAGER, MNT_MANAGER, MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE],
  ],
  ['an own item without maintenance', { ...ownGroup, internalMaintenanceService: false }, null, [PRD_MANAGER, MNT_MANAGER]],
  ['an own item with maintenance', ownGroup, null, [PRD_MANAGER, MNT_MANAGER, MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE]],
])('the roles on %s', (_, owner, userGroupId, expected) => {
  const all = rolesOf(PRD_MANAGER, MNT_MANAGER, MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE)
  expect(rolesFor(owner, all, userGroupId).map(role => role.code)).toEqual(expected)
})

test('an item in short form belongs to whom the one above it belongs', () => {
  const { plant, hall, ticks } = plantWith({})
  const offered = () => ticks.offered(hall).map(role => role.code)
  // The owner is now looked up on the plant, which has the same group, so the offer doesn't
  // change.
  delete hall.item.ownerGroup
  expect(offered()).toEqual([PRD_MANAGER, PRD_SUPERVISOR])
  // The owner is determined anew on each call, so the hall follows the plant. For a customer's
  // item and no user group, only two maintenance roles would be possible; this user has neither,
  // which leaves none.
  plant.item.ownerGroup = customer
  expect(offered()).toEqual([])
})

test('roles that are not offered on an item stay as they are', () => {
  // `MNT_OPERATOR` isn't among the roles of `plantWith`, so it has no tick and no click can change
  // it.
  const { plant, hall, ticks } = plantWith({ plant: [PRD_MANAGER, MNT_OPERATOR], hall: [MNT_OPERATOR] })
  const saved = () => ticks.associations([plant, hall]).map(({ item, roles }) => [item.id, ...roles.map(({ role }) => role.code)])
  // The hall gets the manager role from the plant, whereas the operator role is carried over from
  // its own `roleAssociations`.
  expect(saved()).toEqual([
    ['plant', PRD_MANAGER, MNT_OPERATOR],
    ['hall', PRD_MANAGER, MNT_OPERATOR],
  ])
  // Deselects the plant and with it the hall. Both are still saved, because they hold a role that
  // isn't offered.
  ticks.toggle(plant)
  expect(saved()).toEqual([
    ['plant', MNT_OPERATOR],
    ['hall', MNT_OPERATOR],
  ])
})
