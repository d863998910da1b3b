/*
 * Lists, registers and assigns beacons under `vorkanta-core`. Super administrators create, edit
 * and delete them through `save`, while an administrator links a beacon to an item in a separate
 * route. Both paths change the same record, and `save` clears the link when the group changes.
 * Answers that carry beacons go through `viewFor`, which replaces the stored ids of group and item
 * with views of them.
 */
import type { Beacon } from '../../app/items/beacons/records.ts'
import { type ListRules, pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import { itemTree } from '../items/itemTree.ts'
import { itemViews } from '../items/itemViews.ts'
import type { BeaconRecord, Sent } from '../records.ts'
import { type Message, refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { groupOf, isAdmin, isSuperAdmin, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'
import { groupName } from '../organisation/views.ts'

const outOfRange: Message = { en: 'This must be a whole number from 0 to 65535.', it: 'Deve essere un numero intero da 0 a 65535.' }
const tooFar: Message = { en: 'This must be from 1 to 20 metres.', it: 'Deve essere da 1 a 20 metri.' }

/**
 * `Number.isInteger` rejects null, NaN and fractions, so the comparisons after it deal with a real
 * number.
 */
const isWholeWithin = (value: number | null, min: number, max: number) => Number.isInteger(value) && value! >= min && value! <= max

const rules: ListRules<BeaconRecord> = {
  // The numbers become text so that they can be searched like the other fields.
  search: ({ description, code, major, minor }) => [description, code, String(major), String(minor)],
  parts: { description: beacon => [beacon.description], code: beacon => [beacon.code] },
  filters: { groupId: beacon => beacon.groupId },
}

/** Bluetooth beacons at the items of a plant. The platform's staff registers them, and each group assigns its own to its items. */
export const beacons: Service = ({ at, records }) => {
  const { get, post, put, delete: remove } = at('vorkanta-core')
  const { beacons, groups, items } = records

  // The item views are prepared once for the caller and then applied to each beacon of a page.
  const viewFor = ({ user }: Caller) => {
    const { short } = itemViews(records, itemTree(items), user)
    return ({ groupId, itemId, triggerDistance, ...beacon }: BeaconRecord): Sent<Beacon> => {
      const group = groups.find(groupId)
      const item = items.find(itemId)
      // The distance belongs to the link with an item. It stays in the record after the link is
      // removed, but is shown only while an item is found.
      return { ...beacon, group: group ? groupName(group) : null, itemAssociation: item ? { item: short(item), triggerDistance } : null }
    }
  }

  get('proximityBeacons', ({ caller, query }) => {
    requireRight(isAdmin(caller) || isSuperAdmin(caller))
    // Takes up to two values, least and most, both inclusive. A single 20 gives 20 to 100, and no
    // value gives 0 to 100.
    const [least = 0, most = 100] = query.texts('batteryLevel').map(Number)
    const isShown = ({ groupId, batteryLevel }: BeaconRecord) =>
      (isSuperAdmin(caller) || groupId === caller.group.id) && batteryLevel >= least && batteryLevel <= most
    return pageOf(beacons.where(isShown), query, rules, viewFor(caller))
  })

  /** The beacons at the items on which the caller has a role. */
  get('proximityBeacons/accessibleStations', ({ caller, query }) => {
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    // Roles alone decide here, and a beacon without an item is left out.
    const isAccessible = ({ itemId }: BeaconRecord) => {
      const item = items.find(itemId)
      return item !== undefined && rolesOn(item).length > 0
    }
    return pageOf(beacons.where(isAccessible), query, {}, viewFor(caller))
  })

  // All checks come before `add`, so a refused form leaves no empty beacon behind.
  function save(body: Fields, existing?: BeaconRecord) {
    requireFilled(body, { description: 'name', major: 'major', minor: 'minor', code: 'uuid' })
    const [major, minor] = [body.number('major'), body.number('minor')]
    // Both numbers are tested before refusing, so one answer can report both. With major 70000 and
    // minor 5, only `major` is reported.
    const wrong = Object.entries({ major, minor }).filter(([, value]) => !isWholeWithin(value, 0, 65_535))
    if (wrong.length) refuseForm(Object.fromEntries(wrong.map(([field]) => [field, [outOfRange]])))
    // A body without a group leaves the beacon unassigned, whereas an unknown group is refused.
    const groupId = body.isRecord('group') ? (groupOf(records, body.record('group').text('vrkId')) ?? refuseAsMissing()).id : null
    const beacon = existing ?? beacons.add({})
    // The new values are worked out before `Object.assign` writes them, so `beacon.groupId` below
    // is still the former group. Moving from group 3 to 4 clears the item; saving with group 3
    // again keeps it.
    return Object.assign(beacon, {
      groupId,
      major: major!,
      minor: minor!,
      description: body.text('description').trim(),
      code: body.text('code').trim(),
      // A beacon that gets another group loses its item.
      itemId: beacon.groupId === groupId ? beacon.itemId : null,
    })
  }
  post('proximityBeacons', ({ caller, body }) => {
    requireRight(isSuperAdmin(caller))
    return viewFor(caller)(save(body))
  })
  put('proximityBeacons/:id', ({ caller, params, body }) => {
    requireRight(isSuperAdmin(caller))
    return viewFor(caller)(save(body, beacons.get(params.id)))
  })
  remove('proximityBeacons/:id', ({ caller, params }) => {
    requireRight(isSuperAdmin(caller))
    beacons.remove(beacons.get(params.id))
  })

  put('proximityBeacons/:id/associateItem', ({ caller, params, body }) => {
    requireRight(isAdmin(caller))
    const beacon = ownRecord(caller, beacons, params.id)
    // A body without an item removes the link and needs no distance.
    if (!body.isRecord('item')) return void (beacon.itemId = null)
    const triggerDistance = body.number('triggerDistance')
    // 1 and 20 pass, while 0, 21 and 2.5 are refused before the item is looked up.
    if (!isWholeWithin(triggerDistance, 1, 20)) refuseForm({ distance: [tooFar] })
    // Item and beacon are both fetched through `ownRecord` for the same caller, which ties the
    // link to one group.
    Object.assign(beacon, { itemId: ownRecord(caller, items, body.record('item').text('id')).id, triggerDistance })
  })
}
