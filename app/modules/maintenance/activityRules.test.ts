/*
 * Runs tables of cases against cardActions and pageActions. Each result is joined into one string,
 * so a case fixes the order of the actions as well as which ones are there. A card is asked with a
 * list of roles, a page with exactly one.
 */
import type { RequestStatus } from '@/requests/records'
import { expect, it } from 'vitest'
import { type RoleCode, userTypes } from '@/core/constants'
import { cardActions, pageActions } from './activityRules'

const { ADMIN, MNT_MAINTENANCE_ASSISTANCE: ASSISTANT, MNT_SUPERVISOR: SUPERVISOR, MNT_MANAGER: MANAGER } = userTypes
const request = (currentStatus: RequestStatus, loggedUserInvolvement: boolean, archived = false) => ({
  currentStatus,
  loggedUserInvolvement,
  archived,
})

// An empty list of roles still passes the rules that name no roles: the second row gets repeat,
// rescheduling and edit, but not close, which the third row gets through ADMIN.
it.each<[string, ReturnType<typeof request>, RoleCode[], string]>([
  ['a manager, of what is done', request('CLOSED', true), [MANAGER], 'repeat edit_closure'],
  ['an administrator on his own page, of what is taken', request('ACCEPTED', true), [], 'repeat rescheduling edit'],
  ['an administrator on an item', request('ACCEPTED', true), [ADMIN], 'repeat rescheduling edit close'],
  ['an assistant, of what waits', request('PENDING', true), [ASSISTANT], 'partecipate_in_the_work repeat rescheduling edit'],
  ['whoever takes no part', request('ACCEPTED', false), [ASSISTANT], ''],
  ['anybody, once it is archived', request('CLOSED', true, true), [ASSISTANT], ''],
])('a card offers to %s', (_, subject, held, actions) => {
  expect(cardActions(subject, held).join(' ')).toBe(actions)
})

// Unlike a card, a page offers something to users who take no part. The two MANAGER rows show that
// archiving a closed activity removes edit_closure and leaves repeat and download_report.
it.each<[RoleCode, ReturnType<typeof request>, string]>([
  [ASSISTANT, request('PENDING', false), 'partecipate_in_the_work repeat'],
  [
    ASSISTANT,
    request('ACCEPTED', true),
    'repeat rescheduling edit close ask_manager_support ask_supervisor_support add_maintenance_assistance fill',
  ],
  [ASSISTANT, request('ACCEPTED', false), 'repeat'],
  [SUPERVISOR, request('PENDING', false), 'repeat rescheduling edit add_maintenance_assistance'],
  [
    SUPERVISOR,
    request('ACCEPTED', false),
    'repeat rescheduling edit close enter_in_the_activity ask_manager_support add_maintenance_assistance',
  ],
  [ADMIN, request('ACCEPTED', false), 'repeat rescheduling edit close fill'],
  [MANAGER, request('CLOSED', true, true), 'repeat download_report'],
  [MANAGER, request('CLOSED', false), 'repeat edit_closure download_report'],
])('the page of %s offers, when it is %o', (role, subject, actions) => {
  expect(pageActions(subject, role).join(' ')).toBe(actions)
})
