import type { RoleCode } from '../constants'
import type { Language, Role } from '../records'
import { shallowRef } from 'vue'
import { getResourcePath } from '../server/restUtils'
import { getList, reported } from '../server/server'

/** Lists that the server keeps; their first use loads them, and each is empty until its answer comes. */
const roles = shallowRef<Role[]>([])
const userRoles = shallowRef<Role[]>([])
const allRoles = shallowRef<Role[]>([])
const languages = shallowRef<Language[]>([])

let asked: Promise<unknown> | undefined

async function load<Row>(list: { value: Row[] }, path: string, query = {}) {
  list.value = (await getList<Row>(getResourcePath(path), query)).results
}

/** Resolves when all lists are here. After a failure their next use asks again. */
export function ready(): Promise<unknown> {
  asked ??= Promise.all([
    load(roles, 'roles', { editableOnly: true }),
    load(userRoles, 'roles', { groupUserRolesOnly: true }),
    load(allRoles, 'roles'),
    load(languages, 'languages'),
  ]).catch((error: unknown) => {
    asked = undefined
    throw error
  })
  return asked
}

const used = <Row>(list: { value: Row[] }) => () => {
  ready().catch(reported)
  return list.value
}

export const getRoles = used(roles)
export const getUserRoles = used(userRoles)
export const getAllRoles = used(allRoles)
export const getLanguages = used(languages)

/** The one role with the code, in a list as the editors write it; it holds null while the role isn't known. */
export const getRolesByCode = (code: RoleCode) => [getAllRoles().findLast(role => role.code === code) ?? null]
