/*
 * Decides which actions a user may take on a request. `actionsOf` filters a table of rules by
 * status, role and participation, and a single matching rule is enough to allow its action. The
 * order of the table is the order of the result, so moving a rule can move a menu entry.
 */
import type { Request, RequestStatus } from '../records'
import { type RoleCode, userTypes } from '@/core/constants'

const {
  ADMIN,
  MNT_OPERATOR,
  MNT_MAINTENANCE_ASSISTANCE: MNT_ASSISTANT,
  MNT_SUPERVISOR,
  MNT_MANAGER,
  PRD_OPERATOR,
  PRD_SUPERVISOR,
  PRD_MANAGER,
} = userTypes

export type RequestAction =
  | 'edit_request'
  | 'accept_request'
  | 'close'
  | 'edit_closure'
  | 'video_call'
  | 'enter_in_the_request'
  | 'ask_manager_support'
  | 'ask_supervisor_support'
  | 'add_maintenance_assistance'
  | 'manage_replacements'

/**
 * These groups only shorten the table. A role added to one gets the permissions of all rules that
 * use the group.
 */
const operators = [MNT_OPERATOR, PRD_OPERATOR]
const helpers = [MNT_ASSISTANT, PRD_SUPERVISOR]
const leaders = [MNT_SUPERVISOR, MNT_MANAGER, PRD_MANAGER, ADMIN]

const open: RequestStatus[] = ['PENDING', 'ACCEPTED']

/**
 * All conditions of a rule must hold together; alternatives need a rule of their own, such as the
 * two for `close`.
 */
interface Rule {
  action: RequestAction
  /** Default: all roles. */
  roles?: readonly RoleCode[]
  status: readonly RequestStatus[]
  /** True: only for participants. False: only for others. */
  involved?: boolean
}

/** Permissions for actions, in the order of the menus. */
const rules: readonly Rule[] = [
  { action: 'edit_request', roles: operators, status: open, involved: true },
  { action: 'accept_request', roles: helpers, status: ['PENDING'], involved: true },
  { action: 'close', roles: helpers, status: ['ACCEPTED'], involved: true },
  { action: 'close', roles: leaders, status: open },
  { action: 'edit_closure', roles: helpers, status: ['CLOSED'], involved: true },
  { action: 'edit_closure', roles: leaders, status: ['CLOSED'] },
  { action: 'video_call', status: ['ACCEPTED'], involved: true },

  { action: 'enter_in_the_request', roles: [PRD_MANAGER, MNT_SUPERVISOR, MNT_MANAGER], status: ['ACCEPTED'], involved: false },
  { action: 'ask_manager_support', roles: [...operators, ...helpers], status: ['ACCEPTED'], involved: true },
  { action: 'ask_manager_support', roles: [MNT_SUPERVISOR], status: open, involved: true },
  { action: 'ask_supervisor_support', roles: [MNT_OPERATOR, MNT_ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'add_maintenance_assistance', roles: [MNT_ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'add_maintenance_assistance', roles: [MNT_SUPERVISOR], status: open },
  { action: 'manage_replacements', roles: [MNT_ASSISTANT], status: ['ACCEPTED'], involved: true },
  { action: 'manage_replacements', roles: [ADMIN], status: ['ACCEPTED'] },
]

/** Allowed actions on a request, for a user with these roles. */
export function actionsOf(
  { currentStatus, loggedUserInvolvement, automaticOpening }: Request,
  userRoles: readonly (RoleCode | null)[],
): RequestAction[] {
  // Null roles never match, but a rule without `roles` applies even to a user who has none.
  // `involved` is compared strictly, so an undefined involvement fits neither true nor false.
  const allowed = rules.filter(
    ({ action, roles, status, involved }) =>
      status.includes(currentStatus)
      && (!roles || userRoles.some(role => role && roles.includes(role)))
      && (involved === undefined || involved === loggedUserInvolvement)
      && !(action === 'video_call' && automaticOpening),
  )
  // A user with several roles can match two rules for one action: a participating assistant who is
  // also a supervisor gets `close` twice for an accepted request. The set keeps the first.
  return [...new Set(allowed.map(({ action }) => action))]
}
