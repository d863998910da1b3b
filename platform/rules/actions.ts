/*
 * Builds the table that maps each action code to the function that carries it out. An action reads
 * its settings from the rule's parameters, checks that the item, line or recipients they name
 * still exist in the rule's own group, and then changes records through the life cycles that are
 * built once per table, publishes notices or calls out. The result tells the caller what happened:
 * a thrown refusal is a failure, false a skipped action, a promise work that goes on, and
 * undefined an action that is done.
 */
import type { ActionCode } from '../../app/modules/rct/records.ts'
import { isReqPropInserted } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import { activityLifeCycle } from '../maintenance/activityLifeCycle.ts'
import { activityForms } from '../maintenance/activityForms.ts'
import { deadlineIn } from '../maintenance/activityTimes.ts'
import { type Fields, fieldsOf } from '../core/fields.ts'
import { productionLifeCycle, propertiesDue } from '../production/productionLifeCycle.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import type { AppletRecord, UserRecord } from '../records.ts'
import { type Message, refuse } from '../core/refusal.ts'
import { requestLifeCycle } from '../requests/requestLifeCycle.ts'
import { requestForms } from '../requests/requestForms.ts'
import { roleSets } from '../requests/requestKinds.ts'
import { requestPeople } from '../requests/requestPeople.ts'
import type { Service } from '../server.ts'
import { callExternalSystem } from './externalCall.ts'
import { fillText, type Placeholders } from './placeholders.ts'

/**
 * Throws, so nothing after it runs. The callers that write return fail(...) thereby let the
 * compiler narrow the types that follow.
 */
const fail = (message: Message) => refuse(400, 98, message)
const itemGone: Message = { en: 'The item no longer exists.', it: 'L’item non esiste più.' }
const lineGone: Message = { en: 'The line no longer exists.', it: 'La linea non esiste più.' }
const lineRests: Message = { en: 'No production is running on the line.', it: 'Nessuna produzione è in corso sulla linea.' }
const stageUnfilled: Message = {
  en: 'The stage lacks values that it needs to end.',
  it: 'Alla fase mancano valori necessari per concluderla.',
}
const nobodyLeft: Message = { en: 'None of the recipients exists any more.', it: 'Nessuno dei destinatari esiste più.' }

/** Runs an action. False when the settings of the rule make it skip the action this time. */
type Act = (applet: AppletRecord, params: Fields, placeholders: Placeholders) => void | false | Promise<void>

/** The actions of rules, which call the same functions as the requests of users. An action that can't be done throws a refusal. */
export function ruleActions({
  records,
  publish,
  notify,
  now,
}: Pick<Parameters<Service>[0], 'records' | 'publish' | 'notify' | 'now'>): Record<ActionCode, Act> {
  const { groups, items, productions, users } = records
  const people = requestPeople(records, publish)
  const requestCycle = requestLifeCycle(records, people)
  const requestForm = requestForms(records)
  const activityForm = activityForms(records, people, requestForm, requestCycle)
  const planActivity = activityLifeCycle(records, people, requestCycle, requestForm, activityForm)
  const productionCycle = productionLifeCycle(records, now, notify)

  /** Notices about an action name the rule in place of a user. */
  const actorOf = ({ name }: AppletRecord) => ({ firstName: name, surname: '' }) as UserRecord

  // Checks the item and fills the placeholders in the two texts for both actions that create a
  // request. A missing item and one of another group are refused alike.
  function requestIn(params: Fields, { groupId }: AppletRecord, placeholders: Placeholders) {
    const item = items.find(params.record('item').text('id'))
    if (item?.groupId !== groupId) return fail(itemGone)
    const written = Object.fromEntries(['title', 'problemDescription'].map(field => [field, fillText(params.text(field), placeholders)]))
    return { item, sent: fieldsOf({ ...(params.all() as object), ...written }) }
  }

  return {
    MNT_REQUEST_OPENING(applet, params, placeholders) {
      const { item, sent } = requestIn(params, applet, placeholders)
      // Requests that belong to an activity don't count as open here.
      const open = records.requests.where(
        ({ kind, itemId, activityId, currentStatus }) =>
          kind === 'maintenance' && itemId === item.id && activityId === null && currentStatus !== 'CLOSED',
      )
      // Suppose this rule has opened one request and a user another. With appletMultiplicity true
      // and itemMultiplicity unset, the user's request still makes the action skip, as each open
      // request has to be allowed by its own setting.
      const isOwn = ({ appletId }: { appletId?: number }) => appletId === applet.id
      // An open request on the item prevents another one, unless the rule allows several: one setting is for requests of this rule, the other for all others.
      if (open.some(request => params.flag(isOwn(request) ? 'appletMultiplicity' : 'itemMultiplicity') !== true)) return false
      // Nobody asked for help, so the operators at the machine are named as the people to talk to.
      const operatorIds = people.operatorsAt(item, 'maintenance')
      const request = requestCycle.open('maintenance', item, {
        ...requestForm.openingIn(sent, 'maintenance', item.groupId),
        automaticOpening: true,
        appletId: applet.id,
        operatorIds,
      })
      const { operator, helper } = roleSets.maintenance
      notify(item, people.noticeOf(request, 'REQUEST_OPENING', actorOf(applet)), {
        roles: [helper],
        also: { userIds: operatorIds, role: operator },
      })
      return undefined
    },

    MNT_ACTIVITY_PLANNING(applet, params, placeholders) {
      const { item, sent } = requestIn(params.record('request'), applet, placeholders)
      // A missing number of days counts as 0; the time zone of the item's group goes into the
      // deadline.
      const plan = deadlineIn(params.number('daysDeadline') ?? 0, now(), groups.get(item.groupId).timeZoneId)
      planActivity(item, sent, plan, activityForm.tasksIn(params), actorOf(applet), { automaticOpening: true, appletId: applet.id })
    },

    NOTIFICATION_DELIVERY(applet, params, placeholders) {
      const idsIn = (list: string) =>
        new Set(
          params
            .record('recipients')
            .records(list)
            .map(row => row.number('id')),
        )
      const [userIds, categoryIds] = [idsIn('users'), idsIn('categories')]
      // Filtering the users means that a person named both directly and through a category is told
      // once.
      const told = users.where(
        user =>
          user.groupId === applet.groupId
          && !user.accountDeactivated
          && (userIds.has(user.id) || user.categoryIds.some(id => categoryIds.has(id))),
      )
      // Refuses only if somebody was named. With user 5 named and deactivated, told is empty and
      // one id is given, so it fails; with no recipients at all it goes on and tells nobody.
      if (!told.length && userIds.size + categoryIds.size > 0) fail(nobodyLeft)
      const content = fillText(params.record('info').text('content'), placeholders)
      for (const { vrkId } of told)
        publish(vrkId, { code: 'VORKANTA.REACT.TEL_TRIGGER_ACTIVATION', info: { content, appletName: applet.name } })
    },

    PRD_STAGE_ADVANCEMENT({ groupId }, params) {
      const line = items.find(params.record('line').text('id'))
      if (line?.groupId !== groupId) return fail(lineGone)
      const running = productions.first(({ lineId, endTime }) => lineId === line.id && !endTime)
      const stage = running && currentStageOf(running)
      // The optional chaining covers a line at rest and a production without a current stage along
      // with any status other than ACTIVE.
      if (stage?.status !== 'ACTIVE') return fail(lineRests)
      // Checked before advancing, so a stage with missing values stays as it is.
      if (!isReqPropInserted(propertiesDue(running!, stage))) fail(stageUnfilled)
      productionCycle.advance(running!, stage)
    },

    async EXTERNAL_SYSTEM(_, params, placeholders) {
      const { status = 0, body, error } = await callExternalSystem(params.record('httpRequest'), placeholders)
      // No answer leaves the status at 0, which lies outside the range like a redirect or an error
      // status.
      if (status >= 200 && status < 300) return
      // A 500 with the body {"code":3} gives {"status":500,"body":{"code":3}}, while a text that
      // isn't empty is passed on as it is.
      const answer = error ?? (typeof body === 'string' && body ? body : JSON.stringify({ status, body }))
      fail({ en: answer, it: answer })
    },
  }
}
