import type { Notification } from '@/notifications/records'
import { modules, userTypes } from '@/core/constants'
import { shownRoute } from '@/core/pages/openPage'
import { isShown, openRequest, requestSigns, unreadIcon } from '@/requests/notices/requestNotices'
import { openAsRole } from '@/users/openAsRole'

type Info = Notification['info']

/** The second line of a notice: what it is about. Patterns are written as in `NoticeKind.text`. */
export interface NoticeDetail {
  icon: string
  /** Two names are shown with an arrow between them. */
  names: readonly string[]
  inCapitals?: boolean
  processOrder: string
  person?: string
}

interface NoticeKind {
  icon: string
  /** Pattern with text keys in braces, fields of the notice in brackets, and bold text between asterisks. */
  text: string
  /** Missing for notices about requests, which look the same in all modules. */
  detail?: NoticeDetail
  /** Opens the page that the notice is about. */
  open?: (notice: Notification) => unknown
  /** Whether no alert is needed, usually because the page is open already. */
  isKnown?: (info: Info) => boolean
}

const line: NoticeDetail = { icon: 'fa-road', names: ['[lineName]'], inCapitals: true, processOrder: '[processOrder]' }
const order: NoticeDetail = { ...line, icon: 'fa-archive', names: ['[itemName]'] }
const subProduction: NoticeDetail = { icon: 'fa-ticket', names: ['[productionOrderName]'], processOrder: '[subProductionProcessOrder]' }
const stage: NoticeDetail = { ...subProduction, names: ['[productionOrderName] - [subProductionName]'] }
const work: NoticeDetail = { ...stage, person: '[operatorFirstName] [operatorSurname]' }

/** A missing id opens nothing. */
const idOf = (info: Info, field: string) => info[field] as string | number
const holds = ({ roles }: Notification, role: string) => roles.some(({ code }) => code === role)

const openLine =
  (field: string, query = {}) =>
  ({ info, roles }: Notification) =>
    openAsRole(modules.prd, 'line', { params: { id: idOf(info, field) }, query }, roles, true)
const openProduction = ({ info, roles }: Notification) =>
  openAsRole(modules.prd, 'instance', { params: { id: idOf(info, 'productionInstanceId') } }, roles, true)
const openOrder = ({ info, roles }: Notification) => openAsRole(modules.prc, 'order', { params: { id: idOf(info, 'id') } }, roles, true)
const openActivity = ({ info, roles }: Notification) =>
  openAsRole(modules.prc, 'activity', { params: { id: idOf(info, 'stageId') } }, roles, true)
const openSubProduction = ({ info, roles }: Notification, query = {}) =>
  openAsRole(
    modules.prc,
    'subpinstance',
    { params: { id: idOf(info, 'productionOrderId'), subId: idOf(info, 'subProductionId') }, query },
    roles,
    true,
  )
/** Operators have no page for orders, but one for their own activities. */
const openWork = (notice: Notification) => (holds(notice, userTypes.PRD_OPERATOR) ? openActivity(notice) : openSubProduction(notice))

/** Makes the page open the form of the control. */
const fields = { fill: 'IPC' }
/** With several roles, the one closest to the work is used: operator, supervisor, manager. */
function openControl(notice: Notification) {
  if (notice.info.productionType === 'LINE') return openLine('lineId', fields)(notice)
  if (holds(notice, userTypes.PRD_OPERATOR)) return openActivity(notice)
  const role = [userTypes.PRD_SUPERVISOR, userTypes.PRD_MANAGER].find(code => holds(notice, code))
  return role && openSubProduction({ ...notice, roles: notice.roles.filter(({ code }) => code === role) }, fields)
}

const isLineShown =
  (...fields: string[]) =>
  (info: Info) =>
    fields.some(field => isShown(modules.prd, 'line', info[field]))
/** Notices of both modules have the same code; only those of orders have `instanceStageId`. */
const requestModule = ({ instanceStageId }: Info) => (instanceStageId ? modules.prc : modules.prd)
const openAnyRequest = (notice: Notification) => openRequest(requestModule(notice.info), notice)

const isOrderShown = ({ id }: Info) => isShown(modules.prc, 'order', id)
const isSubProductionShown = ({ productionOrderId, subProductionId }: Info) =>
  isShown(modules.prc, 'subpinstance', productionOrderId) && shownRoute()?.params.subId === String(subProductionId)

const count = '*[stageCategoryDescription] [stageNumber]/[nStages]*'

/** All events of productions, orders and their requests, by the last part of their code. */
export const noticeKinds: Partial<Record<string, NoticeKind>> = {
  IPC: {
    icon: 'fa-upload',
    text: '*[piecesNumber]* {pieces_reached}. {perform_sampling}: *{ipc} [ipcNumber]/[ipcOccurrences]*.',
    detail: line,
    open: openControl,
  },
  INSTANCE_START: {
    icon: 'fa-play',
    text: `{new_production_started}. ${count}`,
    detail: line,
    open: openLine('lineId'),
    isKnown: isLineShown('lineId'),
  },
  INSTANCE_END: {
    icon: 'fa-flag-checkered',
    text: '{production_ended}',
    detail: line,
    open: openProduction,
    isKnown: isLineShown('lineId'),
  },
  STAGE_ADVANCEMENT: {
    icon: 'fa-step-forward',
    text: `{stage_change}. ${count}.`,
    detail: line,
    open: openLine('lineId'),
    isKnown: isLineShown('lineId'),
  },
  LINE_CHANGE: {
    icon: 'fa-share',
    text: '{line_change}',
    detail: { ...line, names: ['[srcLineName]', '[dstLineName]'] },
    open: openLine('srcLineId'),
    isKnown: isLineShown('srcLineId', 'dstLineId'),
  },

  ORDER_INSTANTIATION: { icon: 'fa-plus', text: '{order_instantiated}: *[name]*', detail: order, open: openOrder, isKnown: isOrderShown },
  ORDER_END: { icon: 'fa-flag-checkered', text: '{order_ended}: *[name]*', detail: order, open: openOrder, isKnown: isOrderShown },
  SUB_PRODUCTION_START: {
    icon: 'fa-play',
    text: '{sub_production_started}. *[subProductionName]*',
    detail: subProduction,
    open: openWork,
    isKnown: isSubProductionShown,
  },
  SUB_PRODUCTION_END: {
    icon: 'fa-flag-checkered',
    text: '{sub_production_ended}. *[subProductionName]*',
    detail: subProduction,
    open: openWork,
    isKnown: isSubProductionShown,
  },
  SUB_PRODUCTION_STAGE_ADVANCEMENT: {
    icon: 'fa-step-forward',
    text: `{sub_stage_change}. ${count}.`,
    detail: stage,
    open: openWork,
    isKnown: isSubProductionShown,
  },
  SUB_PRODUCTION_STAGE_START: {
    icon: 'fa-play',
    text: '{stage_started}: *[stageName]*',
    detail: stage,
    open: openWork,
    isKnown: () => true,
  },
  SUB_PRODUCTION_STAGE_END: {
    icon: 'fa-flag-checkered',
    text: '{stage_ended}: *[stageName]*',
    detail: stage,
    open: openWork,
    isKnown: () => true,
  },

  SUB_PRODUCTION_STAGE_OPERATOR_INSERT: {
    icon: 'fa-sign-in',
    text: '{new_activity_available}: *[stageName]*',
    detail: stage,
    open: openActivity,
  },
  SUB_PRODUCTION_STAGE_OPERATOR_REMOVAL: { icon: 'fa-times-circle-o', text: '{removed_from_activity}: *[stageName]*', detail: stage },
  NEW_RUNNABLE_PRODUCTION_ORDER_ACTIVITY: {
    icon: 'fa-sign-in',
    text: '{new_activity_available}: *[stageName]*',
    detail: stage,
    open: openActivity,
  },
  PRODUCTION_ORDER_ACTIVITY_START: { icon: 'fa-play', text: '{operator_start_activity}: *[stageName]*', detail: work, open: openWork },
  PRODUCTION_ORDER_ACTIVITY_END: {
    icon: 'fa-flag-checkered',
    text: '{operator_end_activity}: *[stageName]*',
    detail: work,
    open: openWork,
  },
  PRODUCTION_ORDER_ACTIVITY_FORCED_PAUSE: {
    icon: 'fa-pause',
    text: '{activity_has_been_paused}: *[stageName]*',
    detail: stage,
    open: openActivity,
  },
  FORCED_OPERATOR_WORK_COMPLETION: {
    icon: 'fa-flag-checkered',
    text: '{activity_has_been_ended}: *[stageName]*',
    detail: stage,
    open: openActivity,
  },

  // Missed calls, and the status changes of requests.
  ...Object.fromEntries(Object.entries(requestSigns).map(([event, { icon, text }]) => [event, { icon, text, open: openAnyRequest }])),
  UNREAD_MESSAGES: {
    icon: unreadIcon,
    text: '',
    open: openAnyRequest,
    isKnown: info => isShown(requestModule(info), 'request', info.requestId),
  },
}
