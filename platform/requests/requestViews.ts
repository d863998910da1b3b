/*
 * Builds the JSON of a request from its record, replacing stored ids with short descriptions of
 * the people, item, category and components behind them. The fields common to every kind are
 * assembled in view, which adds those of the request's own kind through special. An item, supplier
 * or category that cannot be found becomes null. The result also depends on the viewer, whose
 * involvement is worked out by the request's people functions.
 */
import type { Request } from '../../app/requests/records.ts'
import type { Records, RequestRecord, Sent, UserRecord } from '../records.ts'
import type { RequestPeople } from './requestPeople.ts'
import { roleOf } from '../organisation/roles.ts'
import { groupName } from '../organisation/views.ts'

export const described = ({ id, description }: { id: number; description: string }) => ({ id, description })

/** Converts requests to the JSON that the program reads. */
export function requestViews({ components, groups, items, requestCategories, users }: Records, { involvement }: RequestPeople) {
  const person = (id: number) => {
    const { vrkId, firstName, surname, imageId, roles } = users.get(id)
    return { id, vrkId, firstName, surname, imageId, vrkRoles: roles.map(roleOf) }
  }

  /** The item may have been deleted since. */
  const itemOf = ({ itemId }: RequestRecord) => {
    const item = items.find(itemId)
    if (!item) return null
    const { id, name, code, groupId } = item
    // Takes the service flag and the supplier's id out of the group; the flag goes into ownerGroup
    // as it is, while the id is only used to look up the supplier's name.
    const { internalMaintenanceService, supplierId, ...group } = groups.get(groupId)
    const supplier = groups.find(supplierId)
    return {
      id,
      name,
      code,
      ownerGroup: {
        id: group.id,
        vrkId: group.vrkId,
        name: group.name,
        internalMaintenanceService,
        supplier: supplier ? groupName(supplier) : null,
      },
    }
  }

  const replacements = (request: RequestRecord) =>
    request.replacements.map(({ componentId, quantity }) => ({ component: described(components.get(componentId)), quantity }))

  /** The fields that differ between the kinds of requests. */
  function special(request: RequestRecord) {
    // Null covers both a request without a category and a category that is no longer found.
    const category = requestCategories.find(request.categoryId)
    const shown = category ? described(category) : null
    const assistances = request.assistances.map(({ userId, role, since, duration }) => ({
      user: person(userId),
      role: { code: role },
      requestId: request.id,
      involvementStartTimestamp: since,
      involvementDuration: duration,
    }))
    // The program expects other names for maintenance: the same category is `malfunctionCategory`
    // there and `category` elsewhere, and the assistances are renamed likewise. A new kind needs
    // its own case, or its requests lack these fields.
    switch (request.kind) {
      case 'maintenance':
        return { malfunctionCategory: shown, maintenanceAssistances: assistances, replacements: replacements(request) }
      case 'production':
        return { category: shown, assistances }
      case 'production-order':
        return { category: shown, assistances, blocking: request.blocking, instanceStageId: request.instanceStageId }
    }
  }

  // Fields are copied by name, so a field added to the record stays out of the JSON until it is
  // listed here. Two viewers can get different answers for one request, as loggedUserInvolvement
  // is true only for those it concerns.
  function view(request: RequestRecord, viewer: UserRecord): Sent<Request> {
    const {
      id,
      code,
      title,
      problemDescription,
      currentStatus,
      priority,
      openingTime,
      closureTime,
      automaticOpening,
      archived,
      solutionStatus,
      solutionDescription,
    } = request
    return {
      id,
      code,
      title,
      problemDescription,
      currentStatus,
      priority,
      openingTime,
      closureTime,
      automaticOpening,
      archived,
      solutionStatus,
      solutionDescription,
      loggedUserInvolvement: involvement(request, viewer) !== undefined,
      item: itemOf(request),
      operators: request.operatorIds.map(userId => ({ user: person(userId) })),
      chat: request.chatId === null ? null : { id: request.chatId },
      closureUser: request.closureUserId === null ? null : person(request.closureUserId),
      ...special(request),
    }
  }

  return { view, replacements }
}
