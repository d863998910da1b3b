/*
 * Decides which actions a user is offered on an activity, from its status, his part in it and his
 * roles. Two tables of rules, one for the card and one for the page, go through the same filter.
 * Within a rule all conditions must hold, while several rules for one action are alternatives. The
 * order of a table is the order of the result. The card rejects archived activities and users
 * without a part before it looks at its table; the page leaves involvement to the single rules.
 */
import type { Request, RequestParticipant, RequestStatus } from '@/requests/records'
import { type RoleCode, userTypes } from '@/core/constants'

const { ADMIN, MNT_MAINTENANCE_ASSISTANCE: ASSISTANT, MNT_SUPERVISOR: SUPERVISOR, MNT_MANAGER: MANAGER } = userTypes
/**
 * On the page, these roles may reschedule, edit and close without taking part, whereas an
 * assistant has to be involved.
 */
const leaders = [SUPERVISOR, MANAGER, ADMIN]
/**
 * Rescheduling and editing are limited to these statuses, on the card and on the page.
 */
const open: RequestStatus[] = ['PENDING', 'ACCEPTED']

/** Whether a participant does the work himself, unlike managers and supervisors. */
export const isWorker = ({ role }: RequestParticipant) => role?.code === ASSISTANT

export type ActivityAction =
  | 'partecipate_in_the_work'
  | 'repeat'
  | 'rescheduling'
  | 'edit'
  | 'close'
  | 'edit_closure'
  | 'video_call'
  | 'download_report'
  | 'enter_in_the_activity'
  | 'ask_manager_support'
  | 'ask_supervisor_support'
  | 'add_maintenance_assistance'
  | 'fill'

interface Rule {
  action: ActivityAction
  /** Default: all roles. */
  roles?: readonly RoleCode[]
  /** Default: any status. */
  status?: readonly RequestStatus[]
  /** True: only for participants. False: only for others. */
  involved?: boolean
}

/** For participants, in the order of the menu. */
const onCard: readonly Rule[] = [
  { action: 'partecipate_in_the_work', roles: [ASSISTANT], status: ['PENDING'] },
  { action: 'repeat' },
  { action: 'rescheduling', status: open },
  { action: 'edit', status: open },
  { action: 'close', roles: [ASSISTANT, ADMIN], status: ['ACCEPTED'] },
  { action: 'edit_closure', roles: [ASSISTANT, MANAGER, ADMIN], status: ['CLOSED'] },
  { action: 'video_call', roles: [ASSISTANT, MANAGER], status: ['ACCEPTED'] },
]

/**
 * An action has two rows where involvement counts for one role but not for another: a supervisor
 * may close any accepted activity, an assistant only one he takes part in. Merging such rows would
 * either lock out leaders or let in uninvolved assistants.
 */
const onPage: readonly Rule[] = [
  { action: 'partecipate_in_the_work', roles: [ASSISTANT], status: ['PENDING'] },
  { action: 'repeat' },
  { action: 'rescheduling', roles: leaders, status: open },
  { action: 'rescheduling', roles: [ASSISTANT], status: open, involved: true },
  { action: 'edit', roles: leaders, status: open },
  { action: 'edit', roles: [ASSISTANT], status: open, involved: true },
  { action: 'close', roles: leaders, status: ['ACCEPTED'] },
  { action: 'close', roles: [ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'edit_closure', roles: leaders, status: ['CLOSED'] },
  { action: 'edit_closure', roles: [ASSISTANT], status: ['CLOSED'], involved: true },
  { action: 'download_report', status: ['CLOSED'] },

  { action: 'enter_in_the_activity', roles: [MANAGER, SUPERVISOR], status: ['ACCEPTED'], involved: false },
  { action: 'ask_manager_support', roles: [ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'ask_manager_support', roles: [SUPERVISOR], status: ['ACCEPTED'] },
  { action: 'ask_supervisor_support', roles: [ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'add_maintenance_assistance', roles: [ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'add_maintenance_assistance', roles: [SUPERVISOR], status: open },
  { action: 'fill', roles: [ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'fill', roles: [ADMIN], status: ['ACCEPTED'] },
]

type Subject = Pick<Request, 'currentStatus' | 'loggedUserInvolvement' | 'archived'>

/**
 * A null role matches no list of roles, but rules without such a list still apply: on the page of
 * a closed activity, null gives repeat and download_report.
 */
function allowedActions(
  rules: readonly Rule[],
  { currentStatus, loggedUserInvolvement, archived }: Subject,
  userRoles: readonly (RoleCode | null)[],
) {
  // An involvement of false is a condition of its own, hence the comparison with undefined instead
  // of a test for truth. The check for archived matters to the page, as cardActions has already
  // returned an empty list by then.
  const matching = rules.filter(
    ({ action, roles, status, involved }) =>
      (!status || status.includes(currentStatus))
      && (!roles || userRoles.some(role => role && roles.includes(role)))
      && (involved === undefined || involved === loggedUserInvolvement)
      && !(action === 'edit_closure' && archived),
  )
  // A Set keeps the order of insertion, so if two rules for one action match, it appears once, at
  // the place of the first.
  return [...new Set(matching.map(({ action }) => action))]
}

/** Allowed actions on an activity's card, for a user with these roles. */
export const cardActions = (request: Subject, userRoles: readonly (RoleCode | null)[]) =>
  request.loggedUserInvolvement && !request.archived ? allowedActions(onCard, request, userRoles) : []
/** Allowed actions on an activity's page, for the role of that page. */
export const pageActions = (request: Subject, role: RoleCode | null) => allowedActions(onPage, request, [role])
