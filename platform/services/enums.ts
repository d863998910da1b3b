/*
 * Serves the roles and the languages as pages, with the roles narrowed by flags in the query.
 */
import { userTypes } from '../../app/core/constants.ts'
import { pageOf } from '../core/collection.ts'
import { isSuperAdmin } from '../core/rights.ts'
import { moduleOf, roles } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import { languages } from '../organisation/views.ts'

export const enums: Service = ({ at }) => {
  const { get } = at('vorkanta-core')

  get('roles', ({ caller, query }) => {
    const ofGroups = roles.filter(role => role.code === userTypes.ADMIN || moduleOf(role.code))
    // Staff may edit every role but USER, others only ADMIN and the roles of a module. If both
    // flags are set, editableOnly wins.
    const editable = isSuperAdmin(caller) ? roles.filter(role => role.code !== userTypes.USER) : ofGroups
    return pageOf(query.flag('editableOnly') ? editable : query.flag('groupUserRolesOnly') ? ofGroups : roles, query, {}, role => role)
  })

  get('languages', ({ query }) => pageOf(languages, query, {}, language => language))
}
