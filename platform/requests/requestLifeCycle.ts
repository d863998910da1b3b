/*
 * Takes a request from opening through acceptance to closure by changing its stored record in
 * place. A table of steps and statuses decides what is allowed, and isSeen decides who may read a
 * request. Only accept checks the table itself: open, join and close do not, so code that calls
 * them has to run requireStatusFor first where the status matters. Acceptance and closure both
 * work out whom to notify before they touch the status, because the answer depends on it.
 */
import type { CallModule } from '../../app/calls/records.ts'
import type { RoleCode } from '../../app/core/constants.ts'
import type { RequestStatus } from '../../app/requests/records.ts'
import type { Call } from '../core/api.ts'
import type { ItemRecord, Records, RequestRecord, UserRecord } from '../records.ts'
import { type Message, refuse } from '../core/refusal.ts'
import { noticeModules, roleSets } from './requestKinds.ts'
import type { RequestPeople } from './requestPeople.ts'
import { isAdmin, isServedBy } from '../core/rights.ts'

const closedMeanwhile: Message = { en: 'The request has been closed in the meantime.', it: 'Nel frattempo la richiesta è stata chiusa.' }
const acceptedMeanwhile: Message = {
  en: 'The request has been accepted in the meantime.',
  it: 'Nel frattempo la richiesta è già stata accettata.',
}
const notOpen: Message = {
  en: 'This can only be done with an open request.',
  it: 'L’operazione è possibile solo con una richiesta aperta.',
}

/** The statuses in which each step is allowed, and the error in the others. */
const steps = {
  acceptance: { from: ['PENDING'], code: 91, message: acceptedMeanwhile },
  closure: { from: ['PENDING', 'ACCEPTED'], code: 92, message: closedMeanwhile },
  participation: { from: ['ACCEPTED'], code: 93, message: notOpen },
  change: { from: ['PENDING', 'ACCEPTED'], code: 94, message: closedMeanwhile },
} satisfies Record<string, { from: RequestStatus[]; code: number; message: Message }>

export function requireStatusFor(step: keyof typeof steps, { currentStatus }: RequestRecord) {
  const { from, code, message } = steps[step]
  // The cast is needed because `satisfies` keeps the narrow type of each list, whose `includes`
  // would not take every RequestStatus. Example: accepting a request that is already ACCEPTED ends
  // with 400 and code 91.
  if (!(from as RequestStatus[]).includes(currentStatus)) refuse(400, code, message)
}

/** The life cycle of a request for assistance: opening, acceptance, closure. Planned maintenance activities have such a request too. */
export function requestLifeCycle({ chats, groups, requests }: Records, people: RequestPeople) {
  /** Whether the caller sees a request: through a role on its item (limited by `roleCode` in the query), by taking part in it, or as an administrator. */
  function isSeen(request: RequestRecord, { caller, query }: Call) {
    const owner = groups.get(request.groupId)
    // Administrators have to be dealt with first: holdsOn is true for them whatever the group, so
    // going on would show them requests of unrelated groups.
    if (isAdmin(caller)) return owner === caller.group || (request.kind === 'maintenance' && isServedBy(owner, caller.group))
    const { operator, helper, leaders } = roleSets[request.kind]
    const readers = [operator, helper, ...leaders]
    // The query can only narrow the readers. A missing role, or one outside this list, leaves
    // `asked` empty, and then all the readers count.
    const asked = readers.filter(role => role === query.text('roleCode'))
    return people.holdsOn(request, caller, asked.length ? asked : readers) || people.roleIn(request, caller.user) !== undefined
  }

  function open(kind: CallModule, item: ItemRecord, opening: Partial<RequestRecord>) {
    // The fixed fields come after the spread, so `opening` cannot override the kind, group, item
    // or time.
    const request = requests.add({ ...opening, kind, groupId: item.groupId, itemId: item.id, openingTime: Date.now() })
    // The chat needs the request's id and the request the chat's, so the request is added first
    // and gets its chatId afterwards.
    request.chatId = chats.add({ groupId: item.groupId, module: noticeModules[kind], requestId: request.id, itemId: item.id }).id
    return request
  }

  function join({ assistances }: RequestRecord, user: UserRecord, role: RoleCode) {
    // Someone who already takes part keeps the earlier entry with its role, even when joining in
    // another one.
    if (!assistances.some(({ userId }) => userId === user.id))
      assistances.push({ userId: user.id, role, since: Date.now(), duration: null })
  }

  function accept(request: RequestRecord, user: UserRecord) {
    requireStatusFor('acceptance', request)
    // Has to precede the change of status: a pending request without a helper concerns everybody
    // who could accept it, and they would otherwise not learn that it is taken.
    const audience = people.concerned(request)
    request.currentStatus = 'ACCEPTED'
    join(request, user, roleSets[request.kind].helper)
    // The working time of helpers who were named beforehand starts now.
    for (const entry of request.assistances) entry.since = Date.now()
    people.notifyConcerned(request, 'REQUEST_ACCEPTANCE', user, audience)
  }

  function close(request: RequestRecord, user: UserRecord, solution: Partial<RequestRecord> = {}) {
    const audience = people.concerned(request)
    // Status and closure data come last, so that nothing in `solution` can replace them.
    Object.assign(request, solution, { currentStatus: 'CLOSED', closureTime: Date.now(), closureUserId: user.id })
    people.notifyConcerned(request, 'REQUEST_CLOSURE', user, audience)
  }

  return { isSeen, open, join, accept, close }
}
