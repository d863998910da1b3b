/*
 * Turns the body of a request into a rule that can be stored, or refuses it with a message under
 * the label of the form field concerned. The trigger is read first, each condition against the
 * properties of the rule's item, then the action, whose parameters are checked by a function
 * chosen by its type. The first fault ends the reading, as each check refuses on its own.
 */
import type { ActionType, HttpMethod } from '../../app/modules/rct/records.ts'
import { type Fields, fieldsOf } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import type { AppletRecord, ConditionRecord, ItemRecord, Records, Sent } from '../records.ts'
import { type Message, refuseForm, requiredField } from '../core/refusal.ts'
import { triggerTypes } from './triggers.ts'

/**
 * The ids come from the position, EXTERNAL_SYSTEM being 5. Requests name an action by this id, so
 * a new type belongs at the end.
 */
export const actionTypes: Sent<ActionType>[] = (
  ['MNT_REQUEST_OPENING', 'NOTIFICATION_DELIVERY', 'MNT_ACTIVITY_PLANNING', 'PRD_STAGE_ADVANCEMENT', 'EXTERNAL_SYSTEM'] as const
).map((code, index) => ({ id: index + 1, code }))

const httpMethods: HttpMethod[] = ['GET', 'POST', 'PUT', 'DELETE']

const tooLong: Message = { en: 'This text is too long.', it: 'Il testo è troppo lungo.' }
const gone: Message = { en: 'This property no longer exists.', it: 'Questa proprietà non esiste più.' }
const noAddress: Message = { en: 'This is no address.', it: 'Indirizzo non valido.' }
/** The maximum length of a rule's name and of a notice's text. */
export const longest = 255
/**
 * A text of 255 characters passes, one of 256 is refused.
 */
const requireShort = (text: string, label: string) => void (text.length > longest && refuseForm({ [label]: [tooLong] }))

/** Validates the parameters of each type of action. */
const paramRules: Record<ActionType['code'], (params: Fields) => void> = {
  MNT_REQUEST_OPENING: params => requireFilled(params, { title: 'title', priority: 'priority' }),
  MNT_ACTIVITY_PLANNING: params => requireFilled(params.record('request'), { title: 'title', priority: 'priority' }),
  NOTIFICATION_DELIVERY(params) {
    requireFilled(params.record('info'), { content: 'message' })
    requireShort(params.record('info').text('content'), 'message')
  },
  PRD_STAGE_ADVANCEMENT: params => requireFilled(params.record('line'), { id: 'line' }),
  EXTERNAL_SYSTEM(params) {
    const request = params.record('httpRequest')
    requireFilled(request, { uri: 'url', method: 'method' })
    if (!/^https?:\/\/./.test(request.text('uri'))) refuseForm({ url: [noAddress] })
    // The case counts: GET passes, get is refused.
    if (!httpMethods.some(method => method === request.text('method'))) refuseForm({ method: [requiredField] })
  },
}

/** The id of the item that an action changes; empty for actions that change none. */
export function targetOf({ type, json }: AppletRecord['actions'][number]) {
  const params = fieldsOf(json)
  const targets: Partial<Record<ActionType['code'], Fields>> = {
    MNT_REQUEST_OPENING: params.record('item'),
    MNT_ACTIVITY_PLANNING: params.record('request').record('item'),
    PRD_STAGE_ADVANCEMENT: params.record('line'),
  }
  return targets[type.code]?.text('id') ?? ''
}

/** Reads and validates a rule in a request body. */
export function appletForms({ sensorProperties }: Pick<Records, 'sensorProperties'>) {
  function conditionIn(row: Fields, item: ItemRecord): ConditionRecord {
    const property =
      sensorProperties.first(({ id, itemId }) => itemId === item.id && String(id) === row.text('propertyId'))
      ?? refuseForm({ rct_props: [gone] })
    // A type meant for another kind of property is refused like an unknown one.
    const type =
      triggerTypes.find(({ id, propertyType }) => String(id) === row.record('type').text('id') && propertyType === property.type)
      ?? refuseForm({ rct_triggers: [requiredField] })
    const sent = row.texts('values')
    // Numeric types use one value: ['7', '9'] becomes [7], and ['abc'] becomes [NaN], which the
    // next line refuses. STRING keeps all values, and BOOLEAN needs none.
    const values = type.propertyType === 'BOOLEAN' ? [] : type.propertyType === 'STRING' ? sent : sent.slice(0, 1).map(Number)
    if (type.propertyType !== 'BOOLEAN' && (!values.length || values.some(Number.isNaN))) refuseForm({ rct_values: [requiredField] })
    return { propertyId: property.id, propertyName: property.name, type, values }
  }

  return function read(body: Fields, item: ItemRecord): Omit<AppletRecord, 'id' | 'groupId' | 'active' | 'lastModifiedTime'> {
    requireFilled(body, { name: 'name' })
    requireShort(body.text('name'), 'name')
    const trigger = body.record('trigger')
    const conditions = trigger.records('conditions').map(row => conditionIn(row, item))
    if (!conditions.length) refuseForm({ rct_props: [requiredField] })
    // A missing, zero or negative count becomes 1, and 2.9 becomes 2.
    const occurrences = Math.max(1, Math.trunc(trigger.number('occurrences') ?? 1))
    // One occurrence needs no time frame, so a value sent for it is replaced by 0.
    const timeFrame = occurrences > 1 ? (trigger.number('timeFrame') ?? 0) : 0
    if (occurrences > 1 && timeFrame <= 0) refuseForm({ trigger_time_frame: [requiredField] })

    // Only the first action is read. If there is none, no type is found and the request is
    // refused, so the non-null assertions below hold.
    const [action] = body.records('actions')
    const type = actionTypes.find(({ id }) => String(id) === action?.record('type').text('id')) ?? refuseForm({ action: [requiredField] })
    paramRules[type.code](action!.record('json'))
    return {
      name: body.text('name').trim(),
      moduleCode: 'TEL',
      objectType: 'ITEM',
      objectId: item.id,
      objectName: item.name,
      trigger: { conditions, occurrences, timeFrame },
      actions: [{ type, json: action!.whole('json') } as AppletRecord['actions'][number]],
    }
  }
}
