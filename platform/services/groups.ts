/*
 * Serves the caller's own group with its settings, and the customer groups it supplies. Routes
 * with an id find the group through groupAsked, and those that change it then ask mayWrite as
 * well, since finding a group doesn't yet permit changing it.
 */
import { pageOf } from '../core/collection.ts'
import { filled } from '../core/forms.ts'
import { refuseForm } from '../core/refusal.ts'
import { groupAsked, isAdmin, isServedBy, mayWrite, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { viewsOf } from '../organisation/views.ts'

export const groups: Service = ({ at, records }) => {
  const { get, post, put } = at('vorkanta-core')
  const { groups } = records
  const views = viewsOf(records)

  get('groups/ownGroup', ({ caller }) => views.group(caller.group, isAdmin(caller)))

  get('groups/ownCustomers', ({ caller, query }) =>
    pageOf(
      groups.where(group => isServedBy(group, caller.group)),
      query,
      {
        search: group => [group.name],
        sort: group => group.name,
        filters: { active: group => group.active },
      },
      views.customer,
    ),
  )

  get('groups/ownGroup/settings', ({ caller: { group } }) => ({
    timeZoneId: group.timeZoneId,
    workingDayStartTime: group.workingDayStartTime,
  }))

  put('groups/ownGroup/settings', ({ caller, body }) => {
    requireRight(isAdmin(caller))
    const timeZoneId = filled(body, 'timeZoneId', 'group_timezone')
    const workingDayStartTime = body.text('workingDayStartTime')
    // Takes 00:00:00 to 23:59:59 with two digits in each part: 08:30:00 passes, 8:30:00 and
    // 24:00:00 don't. The refusal comes before the assignment, so both settings are saved or
    // neither.
    if (!/^([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/.test(workingDayStartTime)) {
      refuseForm({ start_business_day: [{ en: 'Invalid time.', it: 'Orario non valido.' }] })
    }
    Object.assign(caller.group, { timeZoneId, workingDayStartTime })
    return { timeZoneId, workingDayStartTime }
  })

  get('groups/ownGroup/sdk', ({ caller }) => {
    requireRight(isAdmin(caller))
    return { accounts: views.sdkAccounts(caller.group) }
  })

  get('groups/:id', ({ caller, params }) => views.customer(groupAsked(records, caller, params.id)))

  post('groups', ({ caller, body }) => {
    requireRight(isAdmin(caller) && caller.group.serviceSupplier)
    const name = filled(body, 'name')
    // The supplierId makes the new group a customer of the caller's group.
    return views.customer(groups.add({ name, imageId: body.number('imageId'), supplierId: caller.group.id, modules: ['MNT'] }))
  })

  put('groups/:id', ({ caller, params, body }) => {
    const group = groupAsked(records, caller, params.id)
    requireRight(mayWrite(caller, group))
    const name = filled(body, 'name')
    // Both values are overwritten, so a form has to send the imageId again to keep the picture.
    return views.customer(Object.assign(group, { name, imageId: body.number('imageId') }))
  })

  for (const [action, active] of [
    ['activation', true],
    ['deactivation', false],
  ] as const) {
    put(`groups/:id/${action}`, ({ caller, params }) => {
      const group = groupAsked(records, caller, params.id)
      // Nobody can switch their own group on or off. The comparison is by identity, so it relies
      // on groupAsked returning the same object that the caller holds.
      requireRight(mayWrite(caller, group) && group !== caller.group)
      Object.assign(group, { active })
    })
  }
}
