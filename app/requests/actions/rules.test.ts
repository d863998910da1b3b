/*
 * Checks the permission table through `actionsOf`, by role, participation and status. The actions
 * are joined into one string, so the expectations also fix their order in the menu.
 */
import type { Request, RequestStatus } from '../records'
import { expect, it } from 'vitest'
import { type RoleCode, userTypes } from '@/core/constants'
import { actionsOf } from './rules'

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

/**
 * The cast is enough because `actionsOf` reads just these three fields of a request.
 */
const may = (role: RoleCode, currentStatus: RequestStatus, loggedUserInvolvement: boolean, automaticOpening = false) =>
  actionsOf({ currentStatus, loggedUserInvolvement, automaticOpening } as Request, [role]).join(' ')

const manager = 'ask_manager_support'
const supervisor = 'ask_supervisor_support'
const assistant = 'add_maintenance_assistance'

// An empty string means that no action is allowed. For example, an operator who takes part may
// edit a pending request, gets calls and support once it is accepted, and has nothing left when it
// is closed.
it.each<[RoleCode, boolean, pending: string, accepted: string, closed: string]>([
  [MNT_OPERATOR, true, 'edit_request', `edit_request video_call ${manager} ${supervisor}`, ''],
  [MNT_OPERATOR, false, '', '', ''],
  [MNT_ASSISTANT, true, 'accept_request', `close video_call ${manager} ${supervisor} ${assistant} manage_replacements`, 'edit_closure'],
  [MNT_ASSISTANT, false, '', '', ''],
  [MNT_SUPERVISOR, true, `close ${manager} ${assistant}`, `close video_call ${manager} ${assistant}`, 'edit_closure'],
  [MNT_SUPERVISOR, false, `close ${assistant}`, `close enter_in_the_request ${assistant}`, 'edit_closure'],
  [MNT_MANAGER, true, 'close', 'close video_call', 'edit_closure'],
  [MNT_MANAGER, false, 'close', 'close enter_in_the_request', 'edit_closure'],
  [PRD_OPERATOR, true, 'edit_request', `edit_request video_call ${manager}`, ''],
  [PRD_SUPERVISOR, true, 'accept_request', `close video_call ${manager}`, 'edit_closure'],
  [PRD_SUPERVISOR, false, '', '', ''],
  [PRD_MANAGER, false, 'close', 'close enter_in_the_request', 'edit_closure'],
  [ADMIN, false, 'close', 'close manage_replacements', 'edit_closure'],
])('%s, participant: %s', (role, isInvolved, pending, accepted, closed) => {
  expect([may(role, 'PENDING', isInvolved), may(role, 'ACCEPTED', isInvolved), may(role, 'CLOSED', isInvolved)]).toEqual([
    pending,
    accepted,
    closed,
  ])
})

// The same manager gets `close video_call` in the table above; automatic opening removes only the
// call.
it('offers no calls about requests opened by the platform', () => {
  expect(may(MNT_MANAGER, 'ACCEPTED', true, true)).toBe('close')
})
