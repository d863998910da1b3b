import { itemTypes } from '../../app/core/constants.ts'
import type { ItemTree } from './itemTree.ts'
import type { GroupRecord, ItemRecord, Records, UserRecord } from '../records.ts'
import { roleOf } from '../organisation/roles.ts'
import { groupName } from '../organisation/views.ts'
import { usedItems } from './usedItems.ts'

/** The id of the image with an item's QR code. The image isn't stored, but drawn for each request. */
export const qrCodeIdOf = (itemId: number) => 800_000 + itemId

/** The text of a QR code. In those of customers it begins with their supplier, who prints the codes. */
export function qrText({ groups }: Pick<Records, 'groups'>, groupId: number, ...rest: (string | number)[]) {
  const owner = groups.get(groupId)
  return ['vorkanta', (groups.find(owner.supplierId) ?? owner).vrkId, ...rest].join('-')
}
export const qrTextOf = (records: Pick<Records, 'groups'>, { id, groupId }: ItemRecord) => qrText(records, groupId, id)

/** Converts items to the JSON that the program reads, with the roles of one user on them. */
export function itemViews(records: Records, tree: ItemTree, user: UserRecord) {
  const { groups, users, tags, warehouseTypes, beacons, sensors, requests } = records
  const rolesOn = tree.rolesOf(user.id)
  const used = usedItems(records, tree)
  const openRequests = new Map(
    requests
      .where(({ kind, activityId, currentStatus }) => kind === 'maintenance' && activityId === null && currentStatus !== 'CLOSED')
      .map(({ itemId, id }) => [itemId, { id }]),
  )

  const owner = (group: GroupRecord) => {
    const supplier = groups.find(group.supplierId)
    return {
      ...groupName(group),
      supplier: supplier ? groupName(supplier) : null,
      internalMaintenanceService: group.internalMaintenanceService,
    }
  }

  const ancestors = (item: ItemRecord): object | null => {
    const parent = tree.parentOf(item)
    return parent ? { id: parent.id, name: parent.name, type: parent.type, parent: ancestors(parent) } : null
  }

  const short = (item: ItemRecord) => ({
    id: item.id,
    name: item.name,
    code: item.code,
    type: item.type,
    imageId: item.imageId,
    qrCodeId: qrCodeIdOf(item.id),
    leaf: tree.childrenOf(item).length === 0,
    telemetrized: item.telemetrized,
    deletable: !used.has(item.id),
    parent: ancestors(item),
    ownerGroup: owner(groups.get(item.groupId)),
    roleAssociations: rolesOn(item).map(roleOf),
    currentRequest: openRequests.get(item.id) ?? null,
  })

  /** The roles of all users on an item. Those inherited from its ancestors can't be edited here. */
  const associations = (item: ItemRecord) => {
    const held = [item, ...tree.above(item)].flatMap(holder => holder.associations.map(entry => ({ ...entry, editable: holder === item })))
    const holders = [...new Set(held.map(entry => entry.userId))].flatMap(id => users.find(id) ?? [])
    return holders.map(({ id, vrkId, firstName, surname, imageId, groupId }) => ({
      user: { id, vrkId, firstName, surname, imageId, group: groupName(groups.get(groupId)) },
      roles: held.filter(entry => entry.userId === id).map(({ role, editable }) => ({ role: roleOf(role), editable })),
    }))
  }

  /** An item in a list. The users on each item are left out, since they would make a long list ten times as large. */
  const listed = (item: ItemRecord) => ({
    ...short(item),
    serialNumber: item.serialNumber,
    producer: item.producer,
    inventoryNumber: item.inventoryNumber,
    url: item.url,
    tags: item.tagIds.flatMap(id => tags.find(id) ?? []).map(({ id, description }) => ({ id, description })),
    ...(item.warehouse && { warehouseInfo: { type: warehouseTypes.find(item.warehouse.typeId) ?? null, ds: item.warehouse.ds } }),
  })

  const full = (item: ItemRecord) => ({
    ...listed(item),
    userAssociations: associations(item),
    proximityBeaconAssociations: beacons
      .where(beacon => beacon.itemId === item.id)
      .map(({ id, description }) => ({ proximityBeacon: { id, description } })),
    sensors: sensors
      .where(sensor => sensor.itemId === item.id)
      .map(({ name, type, active, currentSamplingSpeed }) => ({ name, type, active, currentSamplingSpeed })),
  })

  /** An item with all details, for requests about a single one. */
  const single = (item: ItemRecord, withDescendants = false) => {
    const types = withDescendants ? tree.below(item).map(entry => entry.type) : []
    return {
      ...full(item),
      children: tree.childrenOf(item).map(short),
      ...(withDescendants && {
        lineDescendants: types.includes(itemTypes.line),
        businessUnitDescendants: types.includes(itemTypes.businessUnit),
      }),
    }
  }

  return { short, listed, full, single }
}
