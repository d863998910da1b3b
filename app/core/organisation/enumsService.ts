import type { Language, Role } from '../records'
import { lookup } from '../server/lookup'
import { getResourcePath } from '../server/restUtils'
import { getList } from '../server/server'

const listOf = <Row>(path: string, query = {}) =>
  lookup(async () => (await getList<Row>(getResourcePath(path), query)).results, [] as Row[])

const roles = listOf<Role>('roles', { editableOnly: true })
const userRoles = listOf<Role>('roles', { groupUserRolesOnly: true })
const allRoles = listOf<Role>('roles')
const languages = listOf<Language>('languages')

/** Resolves when all lists are loaded. */
export const ready = () => Promise.all([roles, userRoles, allRoles, languages].map(list => list.load()))

export const getRoles = roles.read
export const getUserRoles = userRoles.read
export const getAllRoles = allRoles.read
export const getLanguages = languages.read
