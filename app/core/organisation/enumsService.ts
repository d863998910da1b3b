import type { Language, Role } from '../records'
import { shallowRef } from 'vue'
import { getResourcePath } from '../server/restUtils'
import { getList, reported } from '../server/server'

/** A list that the server keeps. Its first use loads it, and it is empty until the answer comes; after a failure the next use asks again. */
function keptList<Row>(path: string, query = {}) {
  const rows = shallowRef<Row[]>([])
  let asked: Promise<void> | undefined

  async function ask() {
    try {
      rows.value = (await getList<Row>(getResourcePath(path), query)).results
    }
    catch (error) {
      asked = undefined
      throw error
    }
  }
  const load = () => asked ??= ask()

  function use() {
    load().catch(reported)
    return rows.value
  }
  return { load, use }
}

const roles = keptList<Role>('roles', { editableOnly: true })
const userRoles = keptList<Role>('roles', { groupUserRolesOnly: true })
const allRoles = keptList<Role>('roles')
const languages = keptList<Language>('languages')

/** Resolves when all lists are here. */
export const ready = () => Promise.all([roles, userRoles, allRoles, languages].map(list => list.load()))

export const getRoles = roles.use
export const getUserRoles = userRoles.use
export const getAllRoles = allRoles.use
export const getLanguages = languages.use
