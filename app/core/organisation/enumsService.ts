import type { Language, Role } from '../records'
import { shallowRef } from 'vue'
import { getResourcePath } from '../server/restUtils'
import { getList, reported } from '../server/server'

/** Cached list from the server: loaded on first use, and empty until then. After a failure, the next use retries. */
function cachedList<Row>(path: string, query = {}) {
  const rows = shallowRef<Row[]>([])
  let request: Promise<void> | undefined

  async function fetchRows() {
    try {
      rows.value = (await getList<Row>(getResourcePath(path), query)).results
    } catch (error) {
      request = undefined
      throw error
    }
  }
  const load = () => (request ??= fetchRows())

  function use() {
    load().catch(reported)
    return rows.value
  }
  return { load, use }
}

const roles = cachedList<Role>('roles', { editableOnly: true })
const userRoles = cachedList<Role>('roles', { groupUserRolesOnly: true })
const allRoles = cachedList<Role>('roles')
const languages = cachedList<Language>('languages')

/** Resolves when all lists are loaded. */
export const ready = () => Promise.all([roles, userRoles, allRoles, languages].map(list => list.load()))

export const getRoles = roles.use
export const getUserRoles = userRoles.use
export const getAllRoles = allRoles.use
export const getLanguages = languages.use
