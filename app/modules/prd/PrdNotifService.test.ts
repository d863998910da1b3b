import type { Notification } from '@/notifications/records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeEach, expect, it, vi } from 'vitest'
import { keepRouter } from '@/core/pages/openPage'
import { addModule, getPage } from '@/core/pages/SideMenuService'
import { currentPage } from '@/core/pages/routeRolesUtils'
import { openAsRole } from '@/users/openAsRole'
import prc from '../prc/module'
import core from '@/core/texts/en'
import production from '../texts.en'
import prd from './module'
import { noticeKinds } from './notices'
import PrdNotifService from './PrdNotifService'

const texts: Partial<Record<string, string>> = { ...core, ...production }
const t = (key: string) => texts[key] ?? `<${key}>`
vi.mock('@/users/openAsRole')
vi.mock('@/core/texts/translationsService', async load => ({
  ...(await load<object>()),
  textOf: (key: string) => t(key),
  t: (key: string) => t(key),
}))

addModule(prd)
addModule(prc)
const params = { id: '7', subId: '30' }
keepRouter({ currentRoute: { value: { params } } } as never)

const [manager, supervisor, operator] = ['MANAGER', 'SUPERVISOR', 'OPERATOR'].map(role => ({ code: `USER.PRD.PRD_${role}` }))
const info = {
  id: 7,
  lineId: 7,
  srcLineId: 3,
  dstLineId: 7,
  productionInstanceId: 8,
  productionOrderId: 7,
  subProductionId: 30,
  stageId: 9,
  requestId: 4,
  lineName: 'Line <b>1</b>',
  srcLineName: 'Line 3',
  dstLineName: 'Line 7',
  processOrder: 'PO-1',
  name: 'Pumps',
  itemName: 'Plant',
  piecesNumber: 50,
  ipcNumber: 1,
  ipcOccurrences: 3,
  stageCategoryDescription: 'Milling',
  stageNumber: 2,
  nStages: 4,
  stageName: 'Mill {po} *',
  subProductionName: 'Body',
  productionOrderName: 'Pumps',
  subProductionProcessOrder: 'PO-2',
  operatorFirstName: 'Ada',
  operatorSurname: '<img src=x>',
  userFirstName: 'Ada',
  userSurname: 'Neri',
  notificationsNumber: 3,
}
const notice = (event: string, roles = [manager], changes = {}) =>
  ({ type: { code: `VORKANTA.PRODUCTION.${event}` }, roles, info: { ...info, ...changes } }) as unknown as Notification
const draw = (shown: Notification) =>
  mount(PrdNotifService.message, { props: { notice: shown } as never, global: { plugins: [Quasar], mocks: { $t: t } } })
const textOf = (shown: Notification) => draw(shown).text().replace(/\s+/g, ' ')

beforeEach(() => {
  currentPage.value = undefined
  vi.clearAllMocks()
})

const onStage = 'Pumps - Body PO PO-2'
const line = ['production', 'line', { id: 7 }]
const order = ['production-order', 'order', { id: 7 }]
const sub = ['production-order', 'subpinstance', { id: 7, subId: 30 }]
const activity = ['production-order', 'activity', { id: 9 }]
const request = ['production', 'request', { id: 4 }]

const events: [event: string, icon: string, text: string, opens: unknown[] | undefined, forOperators?: unknown[]][] = [
  ['IPC', 'fa-upload', '50 pieces reached. Perform sampling: IPC 1/3. LINE <B>1</B> PO PO-1', sub, activity],
  ['INSTANCE_START', 'fa-play', 'New production started. Milling 2/4 LINE <B>1</B> PO PO-1', line],
  ['INSTANCE_END', 'fa-flag-checkered', 'Production ended LINE <B>1</B> PO PO-1', ['production', 'instance', { id: 8 }]],
  ['STAGE_ADVANCEMENT', 'fa-step-forward', 'Stage change. Milling 2/4. LINE <B>1</B> PO PO-1', line],
  ['LINE_CHANGE', 'fa-share', 'Production moved to another line LINE 3 LINE 7 PO PO-1', ['production', 'line', { id: 3 }]],
  ['ORDER_INSTANTIATION', 'fa-plus', 'New order instantiated: Pumps PLANT PO PO-1', order],
  ['ORDER_END', 'fa-flag-checkered', 'Order ended: Pumps PLANT PO PO-1', order],
  ['SUB_PRODUCTION_START', 'fa-play', 'Subproduction started. Body Pumps PO PO-2', sub, activity],
  ['SUB_PRODUCTION_END', 'fa-flag-checkered', 'Subproduction ended. Body Pumps PO PO-2', sub, activity],
  ['SUB_PRODUCTION_STAGE_ADVANCEMENT', 'fa-step-forward', `Subproduction stage change. Milling 2/4. ${onStage}`, sub, activity],
  ['SUB_PRODUCTION_STAGE_START', 'fa-play', `Stage started: Mill {po} * ${onStage}`, sub, activity],
  ['SUB_PRODUCTION_STAGE_END', 'fa-flag-checkered', `Stage ended: Mill {po} * ${onStage}`, sub, activity],
  ['SUB_PRODUCTION_STAGE_OPERATOR_INSERT', 'fa-sign-in', `New activity available: Mill {po} * ${onStage}`, activity],
  [
    'SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL',
    'fa-times-circle-o',
    `You have been removed from an activity: Mill {po} * ${onStage}`,
    undefined,
  ],
  ['NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY', 'fa-sign-in', `New activity available: Mill {po} * ${onStage}`, activity],
  ['PRODUCTION_ORDER_ACTIVITY_START', 'fa-play', `Operator has started an activity: Mill {po} * ${onStage} Ada <img src=x>`, sub, activity],
  [
    'PRODUCTION_ORDER_ACTIVITY_END',
    'fa-flag-checkered',
    `Operator has finished an activity: Mill {po} * ${onStage} Ada <img src=x>`,
    sub,
    activity,
  ],
  [
    'PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE',
    'fa-pause',
    `Your activity has been paused by supervisor/manager: Mill {po} * ${onStage}`,
    activity,
  ],
  [
    'FORCED_OPERATOR_WORK_COMPLETION',
    'fa-flag-checkered',
    `Your activity has been ended by supervisor/manager: Mill {po} * ${onStage}`,
    activity,
  ],
  ['MISSED_VIDEO_CALL', 'fa-video-camera', 'Ada Neri has video call you. PLANT PO PO-1', request],
  ['BUSY_ON_ANOTHER_VIDEO_CALL', 'fa-video-camera', 'Ada Neri tried to make video call while you were busy. PLANT PO PO-1', request],
  ['REQUEST_OPENING', 'fa-comments', 'Ada Neri has opened a request. PLANT PO PO-1', request],
  ['REQUEST_ACCEPTANCE', 'fa-comments', 'Ada Neri has accepted a request. PLANT PO PO-1', request],
  ['REQUEST_CLOSURE', 'fa-comments', 'Ada Neri has closed a request. PLANT PO PO-1', request],
  ['REQUEST_INVITATION', 'fa-black-tie', 'Ada Neri required the support of a manager PLANT PO PO-1', request],
  ['REQUEST_JOIN', 'fa-sign-in', 'Ada Neri is participating in the request PLANT PO PO-1', request],
  ['UNREAD_MESSAGES', 'fa-commenting', '3 unread messages. PLANT PO PO-1', request],
]

it.each(events)(
  'tells of %s, with whatever people have typed as text, and leads on',
  async (event, icon, text, opens, forOperators = opens) => {
    expect([PrdNotifService.icon(notice(event)), textOf(notice(event))]).toEqual([icon, text])
    expect(draw(notice(event)).findAll('img')).toHaveLength(0)

    const opened = async (roles: (typeof manager)[]) => {
      vi.mocked(openAsRole).mockClear()
      await PrdNotifService.action(notice(event, roles))
      return vi
        .mocked(openAsRole)
        .mock.calls.map(([module, screen, target, held, isFresh]) => [module, screen, target?.params, held, isFresh])
    }
    expect(await opened([manager])).toEqual(opens ? [[...opens, [manager], true]] : [])
    expect(await opened([operator])).toEqual(forOperators ? [[...forOperators, [operator], true]] : [])
  },
)

it('handles only these events', () => {
  expect(Object.keys(noticeKinds).sort()).toEqual(events.map(([event]) => event).sort())
  for (const event of ['instance_end', 'toString', 'SOMETHING_ELSE']) {
    const unknown = notice(event)
    expect([PrdNotifService.showAlert(unknown), PrdNotifService.icon(unknown), PrdNotifService.action(unknown), textOf(unknown)]).toEqual([
      false,
      undefined,
      undefined,
      '',
    ])
  }
})

it('leaves out missing fields', () => {
  expect(textOf(notice('INSTANCE_END', [manager], { lineName: undefined, processOrder: null }))).toBe('Production ended PO')
  expect(textOf(notice('UNREAD_MESSAGES', [manager], { notificationsNumber: 1 }))).toMatch(/^1 unread message\. /)
})

it.each([
  [{ productionType: 'LINE' }, [operator], line, [operator], { query: { fill: 'IPC' } }],
  [{}, [manager, supervisor], sub, [supervisor], { query: { fill: 'IPC' } }],
  [{}, [manager, operator], activity, [manager, operator], {}],
])('opens the right page for the notice of a control: %o', async (changes, roles, [module, screen, target], held, fields) => {
  await PrdNotifService.action(notice('IPC', roles, changes))
  expect(vi.mocked(openAsRole).mock.calls).toEqual([[module, screen, { params: target, ...fields }, held, true]])
})

it('opens unread messages at the chat', async () => {
  await PrdNotifService.action(notice('UNREAD_MESSAGES'))
  expect(vi.mocked(openAsRole)).toHaveBeenCalledWith(
    'production',
    'request',
    { params: { id: 4 }, query: { tab: 'CHAT' } },
    [manager],
    true,
  )
})

it('opens requests of orders in the module of orders', async () => {
  await PrdNotifService.action(notice('REQUEST_CLOSURE', [manager], { instanceStageId: 12 }))
  expect(vi.mocked(openAsRole)).toHaveBeenCalledWith(
    'production-order',
    'request',
    { params: { id: 4 }, query: { instanceStageId: '12' } },
    [manager],
    true,
  )
})

/** The open page has the id 7, or 30 for a sub-production. */
it.each([
  ['INSTANCE_START', 'prd-operator-line', {}, false],
  ['INSTANCE_START', 'prd-operator-line', { lineId: 8 }, true],
  ['INSTANCE_START', 'prd-admin-line', {}, true],
  ['INSTANCE_START', 'prd-operator-instance', {}, true],
  ['STAGE_ADVANCEMENT', 'prd-supervisor-line', {}, false],
  ['INSTANCE_END', 'prd-manager-line', {}, false],
  ['LINE_CHANGE', 'prd-manager-line', {}, false],
  ['LINE_CHANGE', 'prd-manager-line', { srcLineId: 7, dstLineId: 1 }, false],
  ['LINE_CHANGE', 'prd-manager-line', { dstLineId: 1 }, true],
  ['IPC', 'prd-manager-line', {}, true],
  ['ORDER_END', 'prc-supervisor-order', {}, false],
  ['ORDER_END', 'prc-admin-order', {}, true],
  ['SUB_PRODUCTION_END', 'prc-manager-subpinstance', {}, false],
  ['SUB_PRODUCTION_END', 'prc-manager-subpinstance', { subProductionId: 31 }, true],
  ['SUB_PRODUCTION_STAGE_START', 'prd-manager-lines', {}, false],
  ['SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL', 'prc-operator-activity', {}, true],
  ['REQUEST_CLOSURE', 'prd-manager-request', { requestId: 7 }, true],
  ['UNREAD_MESSAGES', 'prd-supervisor-request', { requestId: 7 }, false],
  ['UNREAD_MESSAGES', 'prd-supervisor-request', {}, true],
])('%s on %s with %o alerts: %s', (event, page, changes, alerts) => {
  currentPage.value = getPage(page)
  expect(PrdNotifService.showAlert(notice(event, [manager], changes))).toBe(alerts)
})
