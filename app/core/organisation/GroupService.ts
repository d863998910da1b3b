import type { GroupId, GroupVrkId } from '../ids'
import type { Customer, Group, SdkAccount, Settings } from './records'
import { shallowRef } from 'vue'
import { eachRow } from '../server/normalise'
import { getResourcePath } from '../server/restUtils'
import { get, getPage, getWrapped, type PageQuery, put, putFor, saveFor } from '../server/server'
import { normaliseCustomer, normaliseGroup } from './records'

const ownGroup = shallowRef<Group | null>(null)

let pending: Promise<Group> | undefined

async function load(): Promise<Group> {
  const group = normaliseGroup(await get<Group>(getResourcePath('groups/ownGroup')))
  ownGroup.value = group
  return group
}

/** The user's group, loaded once and cached; `force` reloads it. */
export function getOwnGroupInfo(force = false): Promise<Group> {
  if (!force && ownGroup.value) return Promise.resolve(ownGroup.value)
  if (!force && pending) return pending
  const request = load().finally(() => {
    if (pending === request) pending = undefined
  })
  pending = request
  return request
}

/** Reloads the user's group, or reuses a request that is already pending. */
export const getOwnGroupAfresh = () => pending ?? getOwnGroupInfo(true)

/** The cached group, or null if it isn't loaded yet. */
export const getOwnGroupInfoValue = () => ownGroup.value

/** Compares by both identifiers: some records refer to a group by `id`, others by `vrkId`, even in fields of the same name. */
export function sameGroup(group: Pick<Group, 'id' | 'vrkId'>, other: GroupId | GroupVrkId | null | undefined): boolean {
  return other !== null && other !== undefined && [group.id, group.vrkId].some(own => String(own) === String(other))
}

export interface CustomersFilter {
  active?: boolean | null
}

export const getOwnCustomers = (page?: PageQuery, filter?: CustomersFilter) =>
  getPage<Customer>(getResourcePath('groups/ownCustomers'), page, filter).then(eachRow(normaliseCustomer))
export const getCustomerById = (id: GroupVrkId) => get<Customer>(getResourcePath('groups/:id'), { id }).then(normaliseCustomer)
/** The answer needn't repeat the counts, which no edit changes. */
export const saveCustomer = (customer: Partial<Customer>) =>
  saveFor<Customer>(getResourcePath('groups'), customer).then(saved => normaliseCustomer({ ...customer, ...saved }))
export const enableCustomer = (id: GroupVrkId) => put(getResourcePath('groups/:id/activation'), {}, { id })
export const disableCustomer = (id: GroupVrkId) => put(getResourcePath('groups/:id/deactivation'), {}, { id })

export const getSettings = () => get<Settings>(getResourcePath('groups/ownGroup/settings'))
export const saveSettings = (settings: Settings) => putFor<Settings>(getResourcePath('groups/ownGroup/settings'), settings)
export const getOwnGroupSdk = () => getWrapped<{ accounts: SdkAccount[] }>(getResourcePath('groups/ownGroup/sdk'), { accounts: [] })
