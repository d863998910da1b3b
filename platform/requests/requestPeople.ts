import type { CallModule } from '../../app/calls/records.ts'
import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Notice } from '../core/notices.ts'
import { productionIdOf } from '../production/productionCopies.ts'
import { leaders } from '../production/productionNotices.ts'
import type { ItemRecord, Records, RequestRecord, UserRecord } from '../records.ts'
import { noticeModules, roleSets } from './requestKinds.ts'
import { isAdmin } from '../core/rights.ts'
import type { Caller } from '../core/sessions.ts'
import { notifyWorkers } from '../organisation/notifyWorkers.ts'

/** Who is involved in a request, in which role, and what that allows. Sends the notices about requests. */
export function requestPeople({ items, productions, users }: Records, publish: (userVrkId: string, notice: Notice) => void) {
  /** The user's roles on the request's item, or on something above it. */
  const rolesOn = ({ itemId }: Pick<RequestRecord, 'itemId'>, user: UserRecord): RoleCode[] => {
    const roles: RoleCode[] = []
    for (let item = items.find(itemId); item; item = items.find(item.parentId)) {
      roles.push(...item.associations.filter(({ userId }) => userId === user.id).map(({ role }) => role))
    }
    return roles
  }

  /** The operators of an item; when it has none, those of the nearest item above it that has some. */
  function operatorsAt(item: ItemRecord | undefined, kind: CallModule): number[] {
    if (!item) return []
    const own = item.associations
      .filter(({ userId, role }) => role === roleSets[kind].operator && !users.get(userId).accountDeactivated)
      .map(({ userId }) => userId)
    return own.length ? own : operatorsAt(items.find(item.parentId), kind)
  }

  /** The role of the user who opened a request: usually operator, but others can plan maintenance too. */
  function roleOfOpener(request: RequestRecord, user: UserRecord): RoleCode {
    const { operator, leaders, helper } = roleSets[request.kind]
    const held = rolesOn(request, user)
    return (
      [operator, ...leaders, helper].find(role => held.includes(role))
      ?? (user.roles.includes(userTypes.ADMIN) ? userTypes.ADMIN : operator)
    )
  }

  const roleIn = (request: RequestRecord, user: UserRecord): RoleCode | undefined =>
    request.assistances.find(({ userId }) => userId === user.id)?.role
    ?? (request.operatorIds.includes(user.id) ? roleOfOpener(request, user) : undefined)

  /** The role in which a request concerns a user. While it is pending and names no helper, it concerns everybody who could accept it. */
  function involvement(request: RequestRecord, user: UserRecord): RoleCode | undefined {
    const { helper } = roleSets[request.kind]
    const isOpenToAll = request.currentStatus === 'PENDING' && !request.assistances.some(({ role }) => role === helper)
    return roleIn(request, user) ?? (isOpenToAll && rolesOn(request, user).includes(helper) ? helper : undefined)
  }

  /** Whether the caller has one of the roles on the request's item, or is an administrator. */
  const holdsOn = (request: Pick<RequestRecord, 'itemId'>, caller: Caller, roles: readonly RoleCode[]) =>
    isAdmin(caller) || rolesOn(request, caller.user).some(role => roles.includes(role))

  const mayClose = (request: RequestRecord, caller: Caller) =>
    holdsOn(request, caller, roleSets[request.kind].leaders) || roleIn(request, caller.user) === roleSets[request.kind].helper

  const mayReadChat = (request: RequestRecord, caller: Caller) =>
    involvement(request, caller.user) !== undefined || holdsOn(request, caller, roleSets[request.kind].leaders)

  const noticeOf = (request: RequestRecord, event: string, by: UserRecord): Notice => {
    const item = items.find(request.itemId)
    const running = request.instanceStageId
      ? productions.find(productionIdOf(request.instanceStageId))
      : productions.first(run => run.lineId === item?.id && !run.endTime)
    return {
      code: `VORKANTA.${noticeModules[request.kind]}.${event}`,
      info: {
        requestId: request.id,
        itemId: request.itemId,
        itemName: item?.name ?? '',
        userFirstName: by.firstName,
        userSurname: by.surname,
        ...(request.activityId !== null && { activityId: request.activityId }),
        ...(running && { processOrder: running.processOrder }),
        // These fields are how the program recognizes requests about orders, since their notices have the same codes as those about productions.
        ...(request.instanceStageId && {
          instanceStageId: request.instanceStageId,
          subProductionId: running?.id,
          productionOrderId: running?.orderId,
        }),
      },
    }
  }

  const concerned = (request: RequestRecord) => users.where(user => !user.accountDeactivated && involvement(request, user) !== undefined)

  /** Notifies the leaders of a business unit about a request on an order, which may delay it. */
  const notifyLeaders = (request: RequestRecord, event: string, by: UserRecord) =>
    notifyWorkers({ items, users }, publish)(items.get(request.itemId), noticeOf(request, event, by), {
      roles: leaders,
      admins: true,
      but: by,
      also: { userIds: request.operatorIds, role: roleSets[request.kind].operator },
    })

  function notifyConcerned(request: RequestRecord, event: string, by: UserRecord, audience = concerned(request)) {
    if (request.instanceStageId !== null && items.find(request.itemId)) return notifyLeaders(request, event, by)
    for (const user of audience) {
      const role = involvement(request, user) ?? roleSets[request.kind].helper
      if (user !== by) publish(user.vrkId, { ...noticeOf(request, event, by), roles: [role] })
    }
  }

  return { rolesOn, operatorsAt, roleIn, involvement, holdsOn, mayClose, mayReadChat, noticeOf, concerned, notifyConcerned, notifyLeaders }
}
export type RequestPeople = ReturnType<typeof requestPeople>
