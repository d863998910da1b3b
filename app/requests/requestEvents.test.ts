/*
 * Checks `eventOn` and `isChanged` together. Each row gives the module of the shown request, the
 * code and request id of a notice, and the two expected results for request 12.
 */
import type { Notification } from '@/notifications/records'
import type { RequestId } from './records'
import { expect, it } from 'vitest'
import { eventOn, isChanged } from './requestEvents'

const request = { id: 12 as unknown as RequestId }
const notice = (code: string, requestId: unknown) =>
  ({ type: { code: `VORKANTA.${code}` }, info: { requestId } }) as unknown as Notification

// The id matches as a number or as text, and `Maintenance` matches in mixed case. Another module
// or request 13 gives undefined, hence no change. Joining counts as a change in production only.
it.each<['MAINTENANCE' | 'PRODUCTION', string, unknown, event: string | undefined, isChanged: boolean]>([
  ['MAINTENANCE', 'MAINTENANCE.UNREAD_MESSAGES', 12, 'UNREAD_MESSAGES', false],
  ['MAINTENANCE', 'Maintenance.REQUEST_CLOSURE', '12', 'REQUEST_CLOSURE', true],
  ['MAINTENANCE', 'MAINTENANCE.REQUEST_JOIN', 12, 'REQUEST_JOIN', false],
  ['MAINTENANCE', 'PRODUCTION.UNREAD_MESSAGES', 12, undefined, false],
  ['MAINTENANCE', 'MAINTENANCE.REQUEST_ACCEPTANCE', 13, undefined, false],
  ['PRODUCTION', 'PRODUCTION.REQUEST_JOIN', 12, 'REQUEST_JOIN', true],
  ['PRODUCTION', 'MAINTENANCE.REQUEST_ACCEPTANCE', 12, undefined, false],
])('on request 12 of %s, %s about %s is %s', (notices, code, id, event, changes) => {
  expect([eventOn(notice(code, id), { notices }, request), isChanged(notice(code, id), { notices }, request)]).toEqual([event, changes])
})
