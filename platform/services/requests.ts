/*
 * Registers the routes for requests once for each kind, and adds those that only maintenance has,
 * such as involvement and replacements. The roles of the kind decide who may do what, while the
 * shared life cycle opens, joins, accepts and closes. Routes that change an existing request find
 * it through one lookup, then check the caller's right and often the status before they touch it.
 * Changes are made directly on the record, and opening, joining and inviting also send notices to
 * the people concerned.
 */
import type { CallModule } from '../../app/calls/records.ts'
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { fieldsOf } from '../core/fields.ts'
import { productionIdOf } from '../production/productionCopies.ts'
import type { RequestRecord } from '../records.ts'
import { refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { requestLifeCycle, requireStatusFor } from '../requests/requestLifeCycle.ts'
import { requestForms } from '../requests/requestForms.ts'
import { noticeModules, roleSets } from '../requests/requestKinds.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import { requestViews } from '../requests/requestViews.ts'
import { isAdmin, requireRight, userOf } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { maintenanceRecap } from '../maintenance/maintenanceRecap.ts'

/** Requests for assistance: all three kinds have the same life cycle, each on a service of its own. */
export const requests: Service = ({ at, records, publish, notify }) => {
  const { items, users } = records
  const people = requestPeople(records, publish)
  const views = requestViews(records, people)
  const recap = maintenanceRecap(records, people)
  const forms = requestForms(records)
  const { open, join, accept, close, isSeen } = requestLifeCycle(records, people)

  // The kind is part of the service name, so `maintenance` is served by `vorkanta-maintenance`.
  // The handlers below keep the constants of their own pass through the loop.
  for (const kind of Object.keys(noticeModules) as CallModule[]) {
    const { get, post, put } = at(`vorkanta-${kind}`)
    const { operator, helper, leaders } = roleSets[kind]
    const isMaintenance = kind === 'maintenance'
    // Holding one of these roles on an item lets a caller open a request about it.
    const readers = [operator, helper, ...leaders]

    const view = (request: RequestRecord, { caller }: Call) => views.view(request, caller.user)

    const seenBy = (call: Call) => records.requests.where(request => request.kind === kind && isSeen(request, call))
    // A request of another kind is refused exactly like one that the caller may not see, so the
    // answer doesn't reveal that it exists.
    const requestAt = (call: Call<'id'>) => {
      const request = records.requests.get(call.params.id)
      return request.kind === kind && isSeen(request, call) ? request : refuseAsMissing()
    }

    get('requests', call => {
      const { query, caller } = call
      // A missing bound becomes infinite, so a single comparison covers all cases. Both bounds are
      // included in the range.
      const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
      // Requests of planned activities are listed by the service for activities.
      const found = seenBy(call).filter(
        ({ activityId, openingTime }) => activityId === null && openingTime >= since && openingTime <= until,
      )
      return pageOf(
        found.sort((one, other) => other.openingTime - one.openingTime),
        query,
        {
          search: ({ title, code, itemId, problemDescription }) => [title, code, items.find(itemId)?.name, problemDescription],
          parts: { code: ({ code }) => [code] },
          filters: {
            status: request => request.currentStatus,
            priority: request => request.priority,
            itemId: request => request.itemId,
            malfunctionCategory: request => request.categoryId,
            categoryId: request => request.categoryId,
            involved: request => people.involvement(request, caller.user) !== undefined,
          },
        },
        request => view(request, call),
      )
    })

    get('requests/:id', call => view(requestAt(call), call))

    /** The stage that a request is about. Only requests about orders have one, and it must belong to the same group. */
    function stageIn({ body }: Call, groupId: number) {
      // A stage that doesn't fit gives null rather than a refusal. That covers other kinds of
      // request, a production of another group or without an order, and an id that none of its
      // stages has.
      const id = kind === 'production-order' ? body.number('instanceStageId') : null
      const run = id && records.productions.find(productionIdOf(id))
      return run && run.groupId === groupId && run.orderId !== null && run.stages.some(stage => stage.id === id) ? id : null
    }

    post('requests', call => {
      const { caller, body } = call
      const item = items.find(body.record('item').text('id')) ?? refuseForm({ item: [{ en: 'Choose an item.', it: 'Seleziona un item.' }] })
      const roles = people.rolesOn({ itemId: item.id }, caller.user)
      // Admins may choose any item of their own group. Everybody else needs a role on the item
      // itself, whichever group owns it.
      requireRight(isAdmin(caller) ? item.groupId === caller.group.id : roles.some(role => readers.includes(role)))
      // The form is read for the group that owns the item, which may differ from the caller's,
      // since a role on the item is enough to get here.
      const opening = forms.openingIn(body, kind, item.groupId)
      // Looks for an unfinished request of the same kind on the item, leaving out those of planned
      // activities. Only maintenance refuses a second one; the other kinds may have several open
      // at once.
      const isOpen =
        records.requests.first(
          other => other.kind === kind && other.itemId === item.id && other.activityId === null && other.currentStatus !== 'CLOSED',
        ) !== undefined
      if (isMaintenance && isOpen)
        refuseForm({ item: [{ en: 'This item has an open request.', it: 'Questo item ha già una richiesta aperta.' }] })

      // Somebody who is only a helper on the item takes part as helper, not as operator. The list
      // of operators then starts empty and the caller joins once the request exists. With both
      // roles, the caller is listed as operator.
      const isHelper = isMaintenance && roles.includes(helper) && !roles.includes(operator)
      const request = open(kind, item, {
        ...opening,
        instanceStageId: stageIn(call, item.groupId),
        productionId: kind === 'production' ? (records.productions.first(run => run.lineId === item.id && !run.endTime)?.id ?? null) : null,
        operatorIds: isHelper ? [] : [caller.user.id],
      })
      if (isHelper) join(request, caller.user, helper)
      // A request about a stage of an order goes to the leaders. Any other goes to the helpers on
      // the item, except the caller.
      if (request.instanceStageId !== null) people.notifyLeaders(request, 'REQUEST_OPENING', caller.user)
      else notify(item, people.noticeOf(request, 'REQUEST_OPENING', caller.user), { roles: [helper], but: caller.user })
      return view(request, call)
    })

    // This route updates either the whole request, or only its solution.
    put('requests/:id', call => {
      const { caller, body } = call
      const request = requestAt(call)
      // The title tells the two uses apart: a body without one is read as a solution, which takes
      // the right to close the request.
      if (!body.has('title')) {
        requireRight(people.mayClose(request, caller))
        return view(Object.assign(request, forms.solutionIn(body, request)), call)
      }
      requireRight(people.holdsOn(request, caller, leaders) || people.involvement(request, caller.user) !== undefined)
      requireStatusFor('change', request)
      // Lists send the request without its stage, which must be kept.
      const instanceStageId = stageIn(call, request.groupId) ?? request.instanceStageId
      // The stage comes last so that it wins over a value of the same name from the form.
      return view(Object.assign(request, forms.openingIn(body, kind, request.groupId), { instanceStageId }), call)
    })

    post('requests/:id/acceptance', call => {
      const request = requestAt(call)
      requireRight(people.holdsOn(request, call.caller, [helper]))
      accept(request, call.caller.user)
      return view(request, call)
    })

    post('requests/:id/closure', call => {
      const request = requestAt(call)
      requireRight(people.mayClose(request, call.caller))
      requireStatusFor('closure', request)
      // The solution is read before `close` runs, so a form that is refused leaves the request
      // open.
      close(request, call.caller.user, forms.solutionIn(call.body, request))
      return view(request, call)
    })

    post('requests/:id/join', call => {
      const { caller, body } = call
      const request = requestAt(call)
      requireStatusFor('participation', request)
      const held = people.rolesOn(request, caller.user)
      // In maintenance the caller must name the leader role to join with, and must hold it. The
      // other kinds take the first role in `leaders` that the caller holds.
      const role = leaders.find(leader => held.includes(leader) && (!isMaintenance || leader === body.text('roleCode')))
      requireRight(role !== undefined)
      join(request, caller.user, role!)
      people.notifyConcerned(request, 'REQUEST_JOIN', caller.user)
    })

    /** Invites everybody who has this role on the item to join the request. */
    function invite(call: Call<'id'>, role: RoleCode) {
      // The `roleCode` in this query is that of the invited people, not of the caller.
      const request = requestAt({ ...call, query: fieldsOf({}) })
      requireStatusFor('change', request)
      requireRight(people.involvement(request, call.caller.user) !== undefined || people.holdsOn(request, call.caller, leaders))
      const item = items.find(request.itemId)
      // An invitation only sends a notice and adds nobody to the request. If the item can't be
      // found, it ends without a notice or a refusal.
      if (item) notify(item, people.noticeOf(request, 'REQUEST_INVITATION', call.caller.user), { roles: [role], but: call.caller.user })
    }

    // The pass ends here for the other kinds, so any route registered further down exists for
    // maintenance only.
    if (!isMaintenance) {
      post('requests/:id/managerInvolvement', call => invite(call, userTypes.PRD_MANAGER))
      continue
    }

    // The role must be one of the leaders. It is checked before the request is looked up, so an
    // unknown code is refused as missing.
    post('requests/:id/invitation', call => invite(call, leaders.find(role => role === call.query.text('roleCode')) ?? refuseAsMissing()))

    post('requests/:id/involvement', call => {
      const { caller, body } = call
      const request = requestAt(call)
      // A supervisor needs only the role on the item, whereas a helper must already take part in
      // this request.
      requireRight(people.holdsOn(request, caller, [userTypes.MNT_SUPERVISOR]) || people.roleIn(request, caller.user) === helper)
      requireStatusFor('change', request)
      const added = userOf({ users }, body.text('userId'))
      if (!added || !people.rolesOn(request, added).includes(helper)) {
        return refuseForm({
          maintenance_assistance: [{ en: 'This user is not associated with the item.', it: 'Questo utente non è associato all’item.' }],
        })
      }
      join(request, added, helper)
      // Goes to the added user alone, unlike `notify`, which reaches people by their role on the
      // item.
      publish(added.vrkId, { ...people.noticeOf(request, 'REQUEST_INVOLVEMENT', caller.user), roles: [helper] })
      return view(request, call)
    })

    get('requests/:id/replacements', call => ({ replacements: views.replacements(requestAt(call)) }))
    put('requests/:id/replacements', call => {
      const request = requestAt(call)
      // Being a helper on the item isn't enough: unless the caller is an admin, they must have
      // joined this request as helper.
      requireRight(isAdmin(call.caller) || people.roleIn(request, call.caller.user) === helper)
      requireStatusFor('participation', request)
      // The new list takes the place of the old one, so the client must also send the replacements
      // that stay.
      request.replacements = forms.replacementsIn(call.body, request.groupId)
      return view(request, call)
    })

    // The id in this path is that of an item, not of a request.
    get('requests/recap/:id', call => recap(call, kind, call.params.id, call.query.number('max') ?? undefined))
  }
}
