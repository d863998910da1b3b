/*
 * Creates the groups, users, user categories and contracts of the demonstration, and an empty
 * collection of sessions. The sequence matters: people refer to their group by name, so groups
 * come first, and sales agents are picked from the finished users before they are assigned to
 * groups.
 */
import { userTypes } from '../../app/core/constants.ts'
import { collection } from '../core/collection.ts'
import type { ContractRecord, GroupRecord, SessionRecord, TagRecord, UserRecord } from '../records.ts'
import { tagOf } from '../organisation/tags.ts'
import { contracts as contractData } from './contract.ts'
import { groups as groupData, mainGroupId, platformGroupId } from './groups.ts'
import { people, type Person } from './people.ts'

/** The password of all accounts of the demonstration. */
export const password = 'Demo2026'

/**
 * NFD splits an accented letter into the letter and its mark, and the mark is then dropped along
 * with apostrophes and digits: "Nicolò D'Este" gives "nicolo" and "deste".
 */
const letters = (text: string) => text.normalize('NFD').replace(/[^a-z ]/gi, '').toLowerCase().split(' ')

/**
 * Joins a surname of several words and takes the last word of the group's name as the domain.
 * Equal names in groups with the same last word would get the same address.
 */
export function emailOf({ name, group }: Pick<Person, 'name' | 'group'>) {
  const [first, ...surname] = letters(name)
  return `${first}.${surname.join('')}@${letters(group).at(-1)}.example`
}

export function createOrganisation() {
  const contracts = collection<ContractRecord>(501, () => ({ text: { en: '', it: '' } }), contractData)

  const groups = collection<GroupRecord>(101, id => ({
    vrkId: String(1000 + id), name: '', vatNumber: null, imageId: null, active: true, supplierId: null, serviceSupplier: false,
    internalMaintenanceService: false, sdkAccountActive: false, salesAgentIds: [], modules: [], acceptedContractId: null,
    timeZoneId: 'Europe/Rome', workingDayStartTime: '06:00:00',
    productionRoles: [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR], schedulingRoles: [userTypes.MNT_MANAGER],
  }), groupData)

  const categories = collection<TagRecord>(2001, () => ({ groupId: mainGroupId, description: '' }))

  const users = collection<UserRecord>(201, id => ({
    vrkId: String(900_000 + id), groupId: mainGroupId, firstName: '', surname: '', email: '', password, languageId: 'en', imageId: null,
    roles: [], categoryIds: [], hourlyPrice: null, accountDeactivated: false, accountLocked: false, wrongPasswords: 0,
  }))
  for (const person of people) {
    const [firstName, ...surname] = person.name.split(' ')
    // The name must match exactly; an unknown group throws here.
    const groupId = groups.first(group => group.name === person.group)!.id
    users.add({
      groupId, firstName, surname: surname.join(' '), email: emailOf(person),
      roles: person.roles, languageId: person.language ?? 'it',
      categoryIds: person.tags?.map(tag => tagOf(categories, groupId, tag).id) ?? [], hourlyPrice: person.price ?? null,
      accountDeactivated: person.state === 'deactivated', accountLocked: person.state === 'locked',
    })
  }

  const agents = users.where(user => user.roles.includes(userTypes.SALES_AGENT))
  // Deals the agents out in turn: with two of them, the third group gets the first again. At least
  // one agent must exist, since the remainder of a division by 0 is NaN and finds nobody.
  groups.where(group => group.id !== platformGroupId && !group.supplierId)
    .forEach((group, index) => { group.salesAgentIds = [agents[index % agents.length]!.id] })

  const sessions = collection<SessionRecord>(1, id => ({ signInId: id, token: '', userId: 0, expires: 0, revoked: false, deviceInfo: '' }))
  return { groups, users, categories, contracts, sessions }
}
export type Organisation = ReturnType<typeof createOrganisation>
