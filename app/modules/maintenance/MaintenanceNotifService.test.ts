/*
 * Covers the maintenance notices from end to end: how they are drawn, when they alert, and which
 * page they open. The real modules are registered so that pages can be looked up by name, while
 * `openAsRole` is mocked and its arguments are checked. One test turns to the production handler
 * with notices of the same kind.
 */
import type { Notification } from '@/notifications/records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeEach, expect, it, vi } from 'vitest'
import { addModule, getPage } from '@/core/pages/SideMenuService'
import { currentPage } from '@/core/pages/routeRolesUtils'
import { keepRouter } from '@/core/pages/openPage'
import { openAsRole } from '@/users/openAsRole'
import PrdNotifService from '../prd/PrdNotifService'
import prd from '../prd/module'
import MaintenanceNotifService from './MaintenanceNotifService'
import maintenance from './module'

// Without a set result the mock returns undefined, as if no role came back, so opening an activity
// ends after its first call.
vi.mock('@/users/openAsRole')
// `textOf` answers with markup and the names in `notice` contain some too. The expected texts have
// the bare key but the names' tags as written, which tells rendered markup from escaped names.
vi.mock('@/core/texts/translationsService', async load => ({
  ...(await load<object>()),
  textOf: (key: string) => `<i>${key}</i>`,
  t: (key: string) => key,
  tIfKnown: (key: string) => key,
}))

addModule(maintenance)
addModule(prd)
/**
 * The route has the id as a string while notices have the number 7; the two must still count as
 * the same request.
 */
const params = { id: '7' }
keepRouter({ currentRoute: { value: { params } } } as never)

const roles = [{ code: 'USER.MNT.MNT_SUPERVISOR' }]
/**
 * `info` comes last, so a row can replace a default such as `requestId` or add an `activityId`.
 */
const notice = (event: string, info = {}) =>
  ({
    type: { code: `VORKANTA.MAINTENANCE.${event}` },
    roles,
    info: { requestId: 7, userFirstName: 'Ada', userSurname: '<img src=x>', itemName: 'Press <b>1</b>', notificationsNumber: 3, ...info },
  }) as unknown as Notification

const draw = (handler: typeof MaintenanceNotifService, shown: Notification) =>
  mount(handler.message, { props: { notice: shown } as never, global: { plugins: [Quasar], mocks: { $t: (key: string) => key } } })

// Page and recorded calls are shared by the tests. A page left over would silence alerts, and old
// calls would break the comparisons of whole call lists.
beforeEach(() => {
  currentPage.value = undefined
  vi.clearAllMocks()
})

// An unknown event has no icon and draws nothing. The invitation is the one row that shows the
// role, here from `MNT_SUPERVISOR`.
it.each([
  ['REQUEST_OPENING', {}, 'fa-comments', 'Ada <img src=x> request_opening PRESS <B>1</B>'],
  ['REQUEST_INVITATION', {}, 'fa-black-tie', 'Ada <img src=x> user_support_required MNT_SUPERVISOR_SM PRESS <B>1</B>'],
  ['UNREAD_MESSAGES', {}, 'fa-commenting', '3 unread_messages PRESS <B>1</B>'],
  ['UNREAD_MESSAGES', { notificationsNumber: 1 }, 'fa-commenting', '1 unread_message PRESS <B>1</B>'],
  ['SOMETHING_ELSE', {}, undefined, ''],
])('shows %s, and escapes names', (event, info, icon, text) => {
  const shown = notice(event, info)
  const drawn = draw(MaintenanceNotifService, shown)
  expect([MaintenanceNotifService.icon(shown), drawn.text().replace(/\s+/g, ' ')]).toEqual([icon, text])
  expect(drawn.findAll('img')).toHaveLength(0)
})

// Only unread messages fall silent, and only while the maintenance page of that very request is
// open: request 7 is quiet, request 8 alerts. A closure alerts even there, and an unknown event
// never does.
it.each([
  ['UNREAD_MESSAGES', 'mnt-operator-request', 7, false],
  ['UNREAD_MESSAGES', 'mnt-operator-request', 8, true],
  ['UNREAD_MESSAGES', 'mnt-admin-request', 7, true],
  ['UNREAD_MESSAGES', 'prd-manager-request', 7, true],
  ['REQUEST_CLOSURE', 'mnt-operator-request', 7, true],
  ['SOMETHING_ELSE', 'mnt-operator-requests', 7, false],
])('%s on %s, about request %s, alerts: %s', (event, page, requestId, alerts) => {
  currentPage.value = getPage(page)
  expect(MaintenanceNotifService.showAlert(notice(event, { requestId }))).toBe(alerts)
})

it('handles only notices about requests of production in the production module', () => {
  currentPage.value = getPage('prd-manager-request')
  expect(PrdNotifService.showAlert(notice('UNREAD_MESSAGES'))).toBe(false)
  expect(draw(PrdNotifService, notice('REQUEST_JOIN', { processOrder: 'PO-1' })).text()).toContain('manager_join_request')
})

// The whole call list is compared, so each notice must open exactly one page. With an `activityId`
// the activity wins over the request: id 12, not 7.
it.each([
  ['REQUEST_OPENING', {}, 'request', { params: { id: 7 }, query: {} }],
  ['UNREAD_MESSAGES', {}, 'request', { params: { id: 7 }, query: { tab: 'CHAT' } }],
  ['ACTIVITY_PLANNING', { activityId: 12 }, 'activity', { params: { id: 12 }, query: {} }],
])('opens the page of %s', async (event, info, screen, target) => {
  await MaintenanceNotifService.action(notice(event, info))
  expect(vi.mocked(openAsRole).mock.calls).toEqual([['maintenance', screen, target, roles, true]])
})

it('opens the request of an activity for operators, who have no page for activities', async () => {
  const [operator, manager] = ['USER.MNT.MNT_OPERATOR', 'USER.MNT.MNT_MANAGER'].map(code => ({ code }))
  // The user chooses the first of his two roles.
  vi.mocked(openAsRole).mockResolvedValueOnce(operator as never)
  // The first call answers with the operator role, so a second one follows for request 7.
  // `lastCall` shows that it gets the chosen role alone, not both.
  await MaintenanceNotifService.action({ ...notice('REQUEST_CLOSURE', { activityId: 12 }), roles: [operator, manager] } as never)
  expect(vi.mocked(openAsRole).mock.lastCall).toEqual(['maintenance', 'request', { params: { id: 7 }, query: {} }, [operator], true])
})
