/*
 * Collects what a user still has to do by walking through unfinished requests and orders, and
 * returns one entry per task with its role and item. The user view relies on it to decide which
 * roles can't be taken away.
 */
import type { RoleCode } from '../../app/core/constants.ts'
import { currentOperatorsOf } from '../orders/orderFigures.ts'
import type { Records, UserRecord } from '../records.ts'
import { roleSets } from '../requests/requestKinds.ts'

/** Lists a user's open work in requests and production orders: the role in which he does it, and the item that it is on. */
export const openWorkOf =
  ({ orders, productions, requests }: Pick<Records, 'orders' | 'productions' | 'requests'>) =>
  ({ id, roles }: UserRecord): { role: RoleCode; itemId: number }[] => {
    // One request can give several entries, for instance when the user both assists and is its
    // operator.
    const ofRequests = requests
      .where(({ currentStatus }) => currentStatus !== 'CLOSED')
      .flatMap(({ assistances, operatorIds, kind, itemId }) => [
        ...assistances.filter(({ userId }) => userId === id).map(({ role }) => ({ role, itemId })),
        ...(operatorIds.includes(id) ? [{ role: roleSets[kind].operator, itemId }] : []),
      ])
    const ofOrders = orders
      .where(({ endTime }) => endTime === null)
      .flatMap(({ subProductionIds, itemId }) =>
        subProductionIds
          .flatMap(part => productions.get(part).stages)
          .filter(({ endTime }) => endTime === null)
          .flatMap(currentOperatorsOf)
          .filter(({ userId, status }) => userId === id && status !== 'COMPLETED')
          .map(({ roleCode }) => ({ role: roleCode, itemId })),
      )
    // Work in a role that the user no longer holds is left out.
    return [...ofRequests, ...ofOrders].filter(({ role }) => roles.includes(role))
  }
