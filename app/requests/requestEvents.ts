import { eventOf, moduleOf, type Notification } from '@/notifications/records'
import type { RequestKind } from './kinds'
import type { Request } from './records'

/** Event of a notice about this request, otherwise undefined. Checks the module, too, since ids are only unique within a module. */
export function eventOn(notice: Notification, { notices }: Pick<RequestKind, 'notices'>, { id }: Pick<Request, 'id'>): string | undefined {
  return moduleOf(notice) === notices && String(notice.info.requestId) === String(id) ? eventOf(notice) : undefined
}

/** Events after which a shown request has to be reloaded. */
const changes: Record<RequestKind['notices'], readonly string[]> = {
  MAINTENANCE: ['REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE'],
  PRODUCTION: ['REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE', 'REQUEST_JOIN'],
}

export const isChanged = (notice: Notification, kind: Pick<RequestKind, 'notices'>, request: Pick<Request, 'id'>) =>
  changes[kind.notices].includes(eventOn(notice, kind, request) ?? '')
