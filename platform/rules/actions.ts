import type { ActionCode } from '../../app/modules/rct/records.ts'
import { isReqPropInserted } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import { activityCourse } from '../maintenance/activityCourse.ts'
import { activityForms } from '../maintenance/activityForms.ts'
import { deadlineIn } from '../maintenance/activityTimes.ts'
import { type Fields, fieldsOf } from '../core/fields.ts'
import { productionCourse, propertiesDue } from '../production/productionCourse.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import type { AppletRecord, UserRecord } from '../records.ts'
import { type Message, refuse } from '../core/refusal.ts'
import { requestCourse } from '../requests/requestCourse.ts'
import { requestForms } from '../requests/requestForms.ts'
import { roleSets } from '../requests/requestKinds.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import type { Service } from '../server.ts'
import { callOutside } from './externalCall.ts'
import { fillText, type Tokens } from './tokens.ts'

const fail = (message: Message) => refuse(400, 98, message)
const itemGone: Message = { en: 'The item no longer exists.', it: 'L’item non esiste più.' }
const lineGone: Message = { en: 'The line no longer exists.', it: 'La linea non esiste più.' }
const lineRests: Message = { en: 'No production is running on the line.', it: 'Nessuna produzione è in corso sulla linea.' }
const stageUnfilled: Message = { en: 'The stage lacks values that it needs to end.', it: 'Alla fase mancano valori necessari per concluderla.' }
const nobodyLeft: Message = { en: 'None of the recipients exists any more.', it: 'Nessuno dei destinatari esiste più.' }

/** False when the rule itself wants nothing done this time. */
type Act = (applet: AppletRecord, params: Fields, tokens: Tokens) => void | false | Promise<void>

/** What rules do, in the same ways as people. What can't be done ends with a refusal. */
export function ruleActions({ records, publish, tell, now }: Pick<Parameters<Service>[0], 'records' | 'publish' | 'tell' | 'now'>): Record<ActionCode, Act> {
  const { groups, items, productions, users } = records
  const people = requestPeople(records, publish)
  const course = requestCourse(records, people)
  const requestForm = requestForms(records)
  const activityForm = activityForms(records, people, requestForm, course)
  const planActivity = activityCourse(records, people, course, requestForm, activityForm)
  const run = productionCourse(records, now, tell)

  /** Notices of what a rule has done name the rule. */
  const actorOf = ({ name }: AppletRecord) => ({ firstName: name, surname: '' }) as UserRecord

  function requestIn(params: Fields, { groupId }: AppletRecord, tokens: Tokens) {
    const item = items.find(params.record('item').text('id'))
    if (item?.groupId !== groupId) return fail(itemGone)
    const written = Object.fromEntries(['title', 'problemDescription'].map(field => [field, fillText(params.text(field), tokens)]))
    return { item, sent: fieldsOf({ ...params.all() as object, ...written }) }
  }

  return {
    MNT_REQUEST_OPENING(applet, params, tokens) {
      const { item, sent } = requestIn(params, applet, tokens)
      const open = records.requests.where(({ kind, itemId, activityId, currentStatus }) =>
        kind === 'maintenance' && itemId === item.id && activityId === null && currentStatus !== 'CLOSED')
      const isOwn = ({ appletId }: { appletId?: number }) => appletId === applet.id
      // Its own requests and those of others each are a hindrance of their own.
      if (open.some(request => params.flag(isOwn(request) ? 'appletMultiplicity' : 'itemMultiplicity') !== true)) return false
      // Nobody has asked for help, but whoever comes will want to talk to those at the machine.
      const operatorIds = people.operatorsAt(item, 'maintenance')
      const request = course.open('maintenance', item, { ...requestForm.openingIn(sent, 'maintenance', item.groupId), automaticOpening: true, appletId: applet.id, operatorIds })
      const { operator, helper } = roleSets.maintenance
      tell(item, people.noticeOf(request, 'REQUEST_OPENING', actorOf(applet)), { roles: [helper], also: { userIds: operatorIds, role: operator } })
      return undefined
    },

    MNT_ACTIVITY_PLANNING(applet, params, tokens) {
      const { item, sent } = requestIn(params.record('request'), applet, tokens)
      const plan = deadlineIn(params.number('daysDeadline') ?? 0, now(), groups.get(item.groupId).timeZoneId)
      planActivity(item, sent, plan, activityForm.tasksIn(params), actorOf(applet), { automaticOpening: true, appletId: applet.id })
    },

    NOTIFICATION_DELIVERY(applet, params, tokens) {
      const idsIn = (list: string) => new Set(params.record('recipients').records(list).map(row => row.number('id')))
      const [userIds, categoryIds] = [idsIn('users'), idsIn('categories')]
      const told = users.where(user => user.groupId === applet.groupId && !user.accountDeactivated
        && (userIds.has(user.id) || user.categoryIds.some(id => categoryIds.has(id))))
      if (!told.length && userIds.size + categoryIds.size > 0) fail(nobodyLeft)
      const content = fillText(params.record('info').text('content'), tokens)
      for (const { vrkId } of told) publish(vrkId, { code: 'VORKANTA.REACT.TEL_TRIGGER_ACTIVATION', info: { content, appletName: applet.name } })
    },

    PRD_STAGE_ADVANCEMENT({ groupId }, params) {
      const line = items.find(params.record('line').text('id'))
      if (line?.groupId !== groupId) return fail(lineGone)
      const running = productions.first(({ lineId, endTime }) => lineId === line.id && !endTime)
      const stage = running && currentStageOf(running)
      if (stage?.status !== 'ACTIVE') return fail(lineRests)
      if (!isReqPropInserted(propertiesDue(running!, stage))) fail(stageUnfilled)
      run.advance(running!, stage)
    },

    async EXTERNAL_SYSTEM(_, params, tokens) {
      const { status = 0, body, error } = await callOutside(params.record('httpRequest'), tokens)
      if (status >= 200 && status < 300) return
      const answer = error ?? (typeof body === 'string' && body ? body : JSON.stringify({ status, body }))
      fail({ en: answer, it: answer })
    },
  }
}
