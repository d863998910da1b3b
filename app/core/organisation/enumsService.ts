import type { RoleCode } from '../constants'
import type { Language, Role } from '../records'
import { shallowRef } from 'vue'
import { getResourcePath } from '../server/restUtils'
import { getList } from '../server/server'

/** Lists that the server keeps; each is empty until its answer comes. */
const roles = shallowRef<Role[]>([])
const userRoles = shallowRef<Role[]>([])
const allRoles = shallowRef<Role[]>([])
const languages = shallowRef<Language[]>([])

let asked: Promise<unknown> | undefined

async function load<Row>(list: { value: Row[] }, path: string, query = {}) {
  list.value = (await getList<Row>(getResourcePath(path), query)).results
}

/** Loads the lists at the first call; resolves when all are here. A failed load is tried again by the next call. */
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

export const getRoles = () => roles.value
export const getUserRoles = () => userRoles.value
export const getAllRoles = () => allRoles.value
export const getLanguages = () => languages.value

/** The one role with the code, in a list as the editors write it; it holds null while the role isn't known. */
export const getRolesByCode = (code: RoleCode) => [allRoles.value.findLast(role => role.code === code) ?? null]
