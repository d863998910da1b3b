/*
 * Lets super administrators list, create and change groups and their users, and switch both on and
 * off. Lookups of a group check the caller's right as well, so routes that begin with `groupAt` or
 * `groupIn` need no check of their own. Sales agents are admitted to the list of groups only.
 * Groups are changed by assigning to the stored record, while the forms of users go through the
 * shared saving object.
 */
import { userTypes } from '../../app/core/constants.ts'
import { pageOf } from '../core/collection.ts'
import { platformGroupId } from '../demo/groups.ts'
import type { Fields } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import type { GroupRecord, ModuleKey } from '../records.ts'
import { refuseAsMissing } from '../core/refusal.ts'
import { groupOf, isSuperAdmin, requireRight, userOf } from '../core/rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'
import { viewsOf } from '../organisation/views.ts'
import { userSaving } from './userSaving.ts'
import { userRules } from './users.ts'

const moduleKeys: ModuleKey[] = ['DCTX', 'MNT', 'PRD', 'TEL', 'RCT', 'WRH']

/** Management of all groups and their users, by the platform's staff. */
export const management: Service = ({ at, records }) => {
  const { get, post, put } = at('vorkanta-core')
  const { groups, users } = records
  const views = viewsOf(records)
  const saving = userSaving(records)

  // The right is checked before the lookup, so a caller without it gets the same refusal whether
  // or not the group exists.
  const groupAt = (caller: Caller, vrkId: string) => {
    requireRight(isSuperAdmin(caller))
    return groupOf(records, vrkId) ?? refuseAsMissing()
  }
  // The user must belong to the given group. A valid id under the path of another group is refused
  // as missing.
  const userAt = (group: GroupRecord, vrkId: string) =>
    users.first(user => user.vrkId === vrkId && user.groupId === group.id) ?? refuseAsMissing()

  get('management/groups', ({ caller, query }) => {
    requireRight(isSuperAdmin(caller) || caller.role === userTypes.SALES_AGENT)
    // The platform's own group is left out of this list. Sales agents get the view with its second
    // argument false, super administrators with true.
    return pageOf(
      groups.where(group => group.id !== platformGroupId),
      query,
      {
        search: group => [group.name],
        sort: group => group.name,
        filters: { active: group => group.active },
      },
      group => views.group(group, isSuperAdmin(caller)),
    )
  })

  get('management/groups/:id', ({ caller, params }) => views.group(groupAt(caller, params.id), true))

  // Checks no rights itself, so callers must do it first: the post does so explicitly, the put
  // through `groupAt`, which runs before this function is entered.
  function saveGroup(body: Fields, existing?: GroupRecord) {
    // Must come before `groups.add`, or a refused form would leave an empty group behind.
    requireFilled(body, { name: 'name', vatNumber: 'vat_number' })
    // A module is on when the body has a record under its code. The result follows the order of
    // `moduleKeys`: sending PRD and then MNT gives MNT, PRD.
    const modules = moduleKeys.filter(code => body.record('modules').isRecord(code))
    // Both maintenance flags depend on this module. Saving a group without MNT sets them to false,
    // whatever the body says.
    const runsMaintenance = modules.includes('MNT')
    // The stored record is changed in place, or a new one is filled. Only the listed fields are
    // touched, so `active` keeps its value on an edit. Sales agents whose id matches no user are
    // dropped without an error.
    return views.group(
      Object.assign(existing ?? groups.add({}), {
        modules,
        name: body.text('name').trim(),
        vatNumber: body.text('vatNumber').trim(),
        imageId: body.number('imageId'),
        sdkAccountActive: body.flag('sdkAccountActive') ?? false,
        serviceSupplier: runsMaintenance && (body.flag('serviceSupplier') ?? false),
        internalMaintenanceService: runsMaintenance && (body.flag('internalMaintenanceService') ?? false),
        salesAgentIds: body.records('salesAgents').flatMap(agent => users.find(agent.text('id'))?.id ?? []),
      }),
      true,
    )
  }

  post('management/groups', ({ caller, body }) => {
    requireRight(isSuperAdmin(caller))
    return saveGroup(body)
  })
  put('management/groups/:id', ({ caller, params, body }) => saveGroup(body, groupAt(caller, params.id)))

  for (const [action, active] of [
    ['activation', true],
    ['deactivation', false],
  ] as const) {
    // `void` discards the record that `Object.assign` returns, so the handler answers with
    // nothing.
    put(`management/groups/:id/${action}`, ({ caller, params }) => void Object.assign(groupAt(caller, params.id), { active }))
  }

  /** The routes exist twice: for the users of a group and, without a group in the path, for the platform's staff. */
  const groupIn = (caller: Caller, params: { groupId?: string }) => groupAt(caller, params.groupId ?? String(platformGroupId))

  get('management/users/:id', ({ caller, params }) => {
    requireRight(isSuperAdmin(caller))
    return views.user(userOf(records, params.id) ?? refuseAsMissing())
  })

  // The path without a group has no `groupId` parameter, which makes `groupIn` fall back to the
  // platform's group.
  for (const path of ['management/users', 'management/groups/:groupId/users'] as const) {
    get(path, ({ caller, params, query }) => {
      const group = groupIn(caller, params)
      return pageOf(
        users.where(user => user.groupId === group.id),
        query,
        userRules,
        views.user,
      )
    })
    post(path, ({ caller, params, body }) => views.user(saving.save(body, groupIn(caller, params), undefined, true)))
    put(`${path}/:id`, ({ caller, params, body }) => {
      // Resolving the group also checks the right, so it has to precede the lookup of the user.
      const group = groupIn(caller, params)
      return views.user(saving.save(body, group, userAt(group, params.id), true))
    })
    // The stored flag is the opposite of the action: activating writes false.
    for (const [action, accountDeactivated] of [
      ['activateAccount', false],
      ['deactivateAccount', true],
    ] as const) {
      put(
        `${path}/:id/${action}`,
        ({ caller, params }) => void Object.assign(userAt(groupIn(caller, params), params.id), { accountDeactivated }),
      )
    }
  }
}
