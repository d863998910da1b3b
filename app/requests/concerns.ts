import { eventOf, moduleOf, type Notification } from '@/notifications/records'
import type { RequestKind } from './kinds'
import type { Request } from './records'

/** What has happened to a request, if a notice is about it: requests of other modules have the same numbers. */
export function eventOn(notice: Notification, { notices }: Pick<RequestKind, 'notices'>, { id }: Pick<Request, 'id'>): string | undefined {
  return moduleOf(notice) === notices && String(notice.info.requestId) === String(id) ? eventOf(notice) : undefined
}

/** After these a request that is shown is out of date. */
const changes: Record<RequestKind['notices'], readonly string[]> = {
  MAINTENANCE: ['REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE'],
  PRODUCTION: ['REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE', 'REQUEST_JOIN'],
}

export const isChanged = (notice: Notification, kind: Pick<RequestKind, 'notices'>, request: Pick<Request, 'id'>) =>
  changes[kind.notices].includes(eventOn(notice, kind, request) ?? '')
