import type { CallModule } from '../../app/calls/records.ts'
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { RequestStatus } from '../../app/requests/records.ts'
import type { Call } from '../api.ts'
import { pageOf } from '../collection.ts'
import { productionIdOf } from '../productionCopies.ts'
import type { RequestRecord, UserRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm } from '../refusal.ts'
import { requestForms } from '../requestForms.ts'
import { noticeModules, roleSets } from '../requestKinds.ts'
import { requestPeople } from '../requestPeople.ts'
import { requestViews } from '../requestViews.ts'
import { isAdmin, isServedBy, requireRight, userOf } from '../rights.ts'
import type { Service } from '../server.ts'

const closedMeanwhile: Message = { en: 'The request has been closed in the meantime.', it: 'Nel frattempo la richiesta è stata chiusa.' }
const acceptedMeanwhile: Message = { en: 'The request has been accepted in the meantime.', it: 'Nel frattempo la richiesta è già stata accettata.' }
const notOpen: Message = { en: 'This can only be done with an open request.', it: 'L’operazione è possibile solo con una richiesta aperta.' }

/** In which states each step may be taken, and how it is refused in the others. */
const steps: Record<string, { from: RequestStatus[], code: number, message: Message }> = {
  acceptance: { from: ['PENDING'], code: 91, message: acceptedMeanwhile },
  closure: { from: ['PENDING', 'ACCEPTED'], code: 92, message: closedMeanwhile },
  participation: { from: ['ACCEPTED'], code: 93, message: notOpen },
  change: { from: ['PENDING', 'ACCEPTED'], code: 94, message: closedMeanwhile },
}
function requireStatusFor(step: keyof typeof steps, { currentStatus }: RequestRecord) {
  const { from, code, message } = steps[step]!
  if (!from.includes(currentStatus)) refuse(400, code, message)
}

/** Requests for assistance: one course for all three kinds, each on a service of its own. */
export const requests: Service = ({ at, records, publish, tell }) => {
  const { chats, groups, items, users } = records
  const people = requestPeople(records, publish)
  const views = requestViews(records, people)
  const forms = requestForms(records)

  function join({ assistances }: RequestRecord, user: UserRecord, role: RoleCode) {
    if (!assistances.some(({ userId }) => userId === user.id)) assistances.push({ userId: user.id, role, since: Date.now() })
  }

  for (const kind of Object.keys(noticeModules) as CallModule[]) {
    const { get, post, put } = at(`vorkanta-${kind}`)
    const { operator, helper, leaders } = roleSets[kind]
    const isMaintenance = kind === 'maintenance'
    const readers = [operator, helper, ...leaders]

    const view = (request: RequestRecord, { caller }: Call) => views.view(request, caller.user)

    /** Whoever works on the item, if need be in the role asked for; administrators see what their group looks after. */
    function isSeen(request: RequestRecord, { caller, query }: Call) {
      const owner = groups.get(request.groupId)
      if (isAdmin(caller)) return owner === caller.group || isMaintenance && isServedBy(owner, caller.group)
      const asked = readers.filter(role => role === query.text('roleCode'))
      return people.holdsOn(request, caller, asked.length ? asked : readers) || people.roleIn(request, caller.user) !== undefined
    }
    const seenBy = (call: Call) => records.requests.where(request => request.kind === kind && items.find(request.itemId) !== undefined && isSeen(request, call))
    const requestAt = (call: Call<'id'>) => {
      const request = records.requests.get(call.params.id)
      return request.kind === kind && isSeen(request, call) ? request : refuseAsMissing()
    }

    get('requests', (call) => {
      const { query, caller } = call
      const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
      const found = seenBy(call).filter(({ openingTime }) => openingTime >= since && openingTime <= until)
      return pageOf(found.sort((one, other) => other.openingTime - one.openingTime), query, {
        search: ({ title, code, itemId, problemDescription }) => [title, code, items.get(itemId).name, problemDescription],
        parts: { code: ({ code }) => [code] },
        filters: {
          status: request => request.currentStatus,
          priority: request => request.priority,
          itemId: request => request.itemId,
          malfunctionCategory: request => request.categoryId,
          categoryId: request => request.categoryId,
          involved: request => people.involvement(request, caller.user) !== undefined,
        },
      }, request => view(request, call))
    })

    get('requests/:id', call => view(requestAt(call), call))

    /** Only what belongs to an order can hold up a stage, and none of another company. */
    function stageIn({ body }: Call, groupId: number) {
      const id = kind === 'production-order' ? body.number('instanceStageId') : null
      const run = id && records.productions.find(productionIdOf(id))
      return run && run.groupId === groupId && run.orderId !== null && run.stages.some(stage => stage.id === id) ? id : null
    }

    post('requests', (call) => {
      const { caller, body } = call
      const item = items.find(body.record('item').text('id')) ?? refuseForm({ item: [{ en: 'Choose an item.', it: 'Seleziona un item.' }] })
      const roles = people.rolesOn({ itemId: item.id }, caller.user)
      requireRight(isAdmin(caller) ? item.groupId === caller.group.id : roles.some(role => readers.includes(role)))
      const opening = forms.openingIn(body, kind, item.groupId)
      const isOpen = records.requests.first(other => other.kind === kind && other.itemId === item.id && other.currentStatus !== 'CLOSED') !== undefined
      if (isMaintenance && isOpen) refuseForm({ item: [{ en: 'This item has an open request.', it: 'Questo item ha già una richiesta aperta.' }] })

      const isHelper = isMaintenance && roles.includes(helper) && !roles.includes(operator)
      const request = records.requests.add({
        ...opening, kind, groupId: item.groupId, itemId: item.id, openingTime: Date.now(), instanceStageId: stageIn(call, item.groupId),
        productionId: kind === 'production' ? records.productions.first(run => run.lineId === item.id && !run.endTime)?.id ?? null : null,
        operatorIds: isHelper ? [] : [caller.user.id],
        assistances: isHelper ? [{ userId: caller.user.id, role: helper, since: Date.now() }] : [],
      })
      request.chatId = chats.add({ groupId: item.groupId, module: noticeModules[kind], requestId: request.id, itemId: item.id }).id
      if (request.instanceStageId !== null) people.tellLeaders(request, 'REQUEST_OPENING', caller.user)
      else tell(item, people.noticeOf(request, 'REQUEST_OPENING', caller.user), { roles: [helper], but: caller.user })
      return view(request, call)
    })

    const mayClose = (request: RequestRecord, { caller }: Call) =>
      people.holdsOn(request, caller, leaders) || people.roleIn(request, caller.user) === helper

    // The same address takes the whole request, or only how it ended.
    put('requests/:id', (call) => {
      const { caller, body } = call
      const request = requestAt(call)
      if (!body.has('title')) {
        requireRight(mayClose(request, call))
        return view(Object.assign(request, forms.solutionIn(body, request)), call)
      }
      requireRight(people.holdsOn(request, caller, leaders) || people.involvement(request, caller.user) !== undefined)
      requireStatusFor('change', request)
      // Opened from a list it comes without its stage, which it keeps.
      const instanceStageId = stageIn(call, request.groupId) ?? request.instanceStageId
      return view(Object.assign(request, forms.openingIn(body, kind, request.groupId), { instanceStageId }), call)
    })

    post('requests/:id/acceptance', (call) => {
      const request = requestAt(call)
      requireRight(people.holdsOn(request, call.caller, [helper]))
      requireStatusFor('acceptance', request)
      const audience = people.concerned(request)
      request.currentStatus = 'ACCEPTED'
      join(request, call.caller.user, helper)
      people.tellConcerned(request, 'REQUEST_ACCEPTANCE', call.caller.user, audience)
      return view(request, call)
    })

    post('requests/:id/closure', (call) => {
      const request = requestAt(call)
      requireRight(mayClose(request, call))
      requireStatusFor('closure', request)
      const solution = forms.solutionIn(call.body, request)
      const audience = people.concerned(request)
      Object.assign(request, solution, { currentStatus: 'CLOSED', closureTime: Date.now(), closureUserId: call.caller.user.id })
      people.tellConcerned(request, 'REQUEST_CLOSURE', call.caller.user, audience)
      return view(request, call)
    })

    post('requests/:id/join', (call) => {
      const { caller, body } = call
      const request = requestAt(call)
      requireStatusFor('participation', request)
      const held = people.rolesOn(request, caller.user)
      const role = leaders.find(leader => held.includes(leader) && (!isMaintenance || leader === body.text('roleCode')))
      requireRight(role !== undefined)
      join(request, caller.user, role!)
      people.tellConcerned(request, 'REQUEST_JOIN', caller.user)
    })

    /** Asks everybody who holds a role on the item to come in. */
    function invite(call: Call<'id'>, role: RoleCode) {
      const request = requestAt(call)
      requireStatusFor('participation', request)
      requireRight(people.involvement(request, call.caller.user) !== undefined)
      tell(items.get(request.itemId), people.noticeOf(request, 'REQUEST_INVITATION', call.caller.user), { roles: [role], but: call.caller.user })
    }

    if (!isMaintenance) {
      post('requests/:id/managerInvolvement', call => invite(call, userTypes.PRD_MANAGER))
      continue
    }

    post('requests/:id/invitation', call => invite(call, leaders.find(role => role === call.query.text('roleCode')) ?? refuseAsMissing()))

    post('requests/:id/involvement', (call) => {
      const { caller, body } = call
      const request = requestAt(call)
      requireRight(people.holdsOn(request, caller, [userTypes.MNT_SUPERVISOR]) || people.roleIn(request, caller.user) === helper)
      requireStatusFor('change', request)
      const added = userOf({ users }, body.text('userId'))
      if (!added || !people.rolesOn(request, added).includes(helper)) {
        return refuseForm({ maintenance_assistance: [{ en: 'This user doesn’t work on the item.', it: 'Questo utente non lavora sull’item.' }] })
      }
      join(request, added, helper)
      publish(added.vrkId, { ...people.noticeOf(request, 'REQUEST_INVOLVEMENT', caller.user), roles: [helper] })
      return view(request, call)
    })

    get('requests/:id/replacements', call => ({ replacements: views.replacements(requestAt(call)) }))
    put('requests/:id/replacements', (call) => {
      const request = requestAt(call)
      requireRight(isAdmin(call.caller) || people.roleIn(request, call.caller.user) === helper)
      requireStatusFor('participation', request)
      request.replacements = forms.replacementsIn(call.body, request.groupId)
      return view(request, call)
    })

    get('requests/recap/:id', (call) => {
      const most = call.query.number('max') ?? Infinity
      const open = seenBy(call).filter(({ itemId, currentStatus }) => String(itemId) === call.params.id && currentStatus !== 'CLOSED')
      return {
        unplanned: { ...open.length > 0 && { requests: open.slice(0, most).map(request => view(request, call)) }, more: open.length > most },
        planned: { activities: [], more: false },
      }
    })
  }
}
