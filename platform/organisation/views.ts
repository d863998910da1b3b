/*
 * Builds the JSON views of users and groups from the stored records. The views are closures over
 * the same collections, so counts and flags are worked out anew on each call and follow later
 * changes. A user's view draws on his open work and his group; a group's view contains its
 * supplier's view and those of its sales agents, and on request the access to the MQTT broker. The
 * customer view is a shorter form of a group, with counts but no nested views.
 */
import type { Customer, Group, User } from '../../app/core/organisation/records.ts'
import type { Language, UserCategory } from '../../app/core/records.ts'
import type { GroupRecord, ItemRecord, Records, Sent, TagRecord, UserRecord } from '../records.ts'
import { countItemsOf } from '../items/itemTree.ts'
import { openWorkOf } from './openWork.ts'
import { moduleOf, roleOf } from './roles.ts'
import { secretOf } from '../core/secrets.ts'
import { platformRoleOf } from '../core/sessions.ts'

export const languages: Language[] = [
  { id: 'en', description: 'English', icon: 'gb' },
  { id: 'it', description: 'Italiano', icon: 'it' },
]

/**
 * Categories made from tags can be edited, unlike those that come with a module role.
 */
export const categoryView = ({ id, description }: TagRecord): Sent<UserCategory> => ({ id, description, editable: true })

export const groupName = ({ id, vrkId, name }: GroupRecord) => ({ id, vrkId, name })

/** The MQTT topic to which an item's sensors send their values. */
export const topicOf = ({ vrkId }: Pick<GroupRecord, 'vrkId'>, { id }: Pick<ItemRecord, 'id'>) => `telemetry/${vrkId}/${id}`

/** Converts groups, users and what belongs to them to the JSON that the program reads, with counts and derived fields. */
export const viewsOf = (records: Records) => {
  const { groups, users, categories, contracts, items } = records
  // Deactivated and locked users count as members too.
  const membersOf = (group: GroupRecord) => users.where(user => user.groupId === group.id)
  const itemsIn = (group: GroupRecord) => items.where(item => item.groupId === group.id).length

  const openWork = openWorkOf(records)
  const user = (record: UserRecord): Sent<User> => {
    const busy = openWork(record).map(({ role }) => role)
    // The role is copied before the flag is set, because roleOf returns an object shared by all
    // users. A role in which the user has open work isn't editable.
    const vrkRoles = record.roles.map(code => ({ ...roleOf(code), editable: !busy.includes(code) }))
    const group = groups.get(record.groupId)
    return {
      id: record.id,
      vrkId: record.vrkId,
      firstName: record.firstName,
      surname: record.surname,
      email: record.email,
      username: record.email,
      imageId: record.imageId,
      hourlyPrice: record.hourlyPrice,
      accountDeactivated: record.accountDeactivated,
      accountLocked: record.accountLocked,
      language: languages.find(language => language.id === record.languageId) ?? null,
      vrkRoles,
      roles: [roleOf(platformRoleOf(record))],
      categories: [
        ...vrkRoles.flatMap(role => role.userCategory ?? []),
        ...record.categoryIds.flatMap(id => categories.find(id) ?? []).map(categoryView),
      ],
      group: groupName(group),
      itemsNumber: countItemsOf(items, record.id),
    }
  }

  // Just the items that send telemetry get a topic, so a group without such items has an account
  // with an empty list.
  const brokerAccess = ({ id, vrkId }: GroupRecord) => ({
    topics: items
      .where(item => item.groupId === id && item.telemetrized)
      .map(item => ({ url: topicOf({ vrkId }, item), item: { id: item.id, name: item.name } })),
    username: `telemetry-${vrkId}`,
    password: secretOf(`telemetry ${vrkId}`),
  })

  /** `withAccounts` adds the group's account on the MQTT broker, which only its own administrators and the platform's may see. */
  const group = (record: GroupRecord, withAccounts = false): Sent<Group> => {
    // These members are counted per module below: a user with roles in two modules counts once in
    // each.
    const members = membersOf(record)
    // The supplier's view is built by the same function, so it climbs the chain until a group has
    // no supplier; a loop of suppliers would never end. The flag isn't passed on, which keeps the
    // supplier's broker password out of its customer's view.
    const supplier = groups.find(record.supplierId)
    return {
      ...groupName(record),
      vatNumber: record.vatNumber,
      imageId: record.imageId,
      active: record.active,
      serviceSupplier: record.serviceSupplier,
      internalMaintenanceService: record.internalMaintenanceService,
      sdkAccountActive: record.sdkAccountActive,
      supplier: supplier ? { ...group(supplier), salesAgents: [] } : null,
      salesAgents: record.salesAgentIds.flatMap(id => users.find(id) ?? []).map(user),
      modules: Object.fromEntries(
        record.modules.map(code => [
          code,
          {
            usedUsersNumber: members.filter(member => member.roles.some(role => moduleOf(role) === code)).length,
          },
        ]),
      ),
      createdItemsNumber: itemsIn(record),
      contract: { latestVersion: record.acceptedContractId === [...contracts].at(-1)?.id },
      telemetryInfo: withAccounts && record.modules.includes('TEL') ? brokerAccess(record) : null,
    }
  }

  // The number of users here is that of all members, whereas the full view counts them by module.
  const customer = (record: GroupRecord): Sent<Customer> => ({
    ...groupName(record),
    imageId: record.imageId,
    active: record.active,
    usedUsersNumber: membersOf(record).length,
    createdItemsNumber: itemsIn(record),
  })

  // Gives one account to read and one to write, or an empty list while the SDK account is
  // inactive. Names and passwords are derived from the group on each call rather than read from a
  // stored account.
  const sdkAccounts = (record: GroupRecord) =>
    record.sdkAccountActive
      ? ['read', 'write'].map(use => ({ username: `sdk-${use}-${record.vrkId}`, password: secretOf(`sdk ${use} ${record.id}`) }))
      : []

  return { user, group, customer, sdkAccounts }
}
