import type { Id, ItemId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { UserCategory } from '@/core/records'
import type { Item } from '@/items/records'
import type { ActivityPlan } from '@/modules/maintenance/shared/activityPlan'
import type { PropertyId, PropertyType } from '@/modules/tel/records'
import type { RequestDraft } from '@/requests/records'
import { type Normalise, normaliser } from '@/core/server/normalise'

export type AppletId = Id<'applet'>

export type TriggerCode =
  'DETECTED' | 'NO_LONGER_DETECTED' | 'RISES_ABOVE' | 'DROPS_BELOW' | 'BECOMES_EQUAL' | 'BECOMES_IN' | 'NO_LONGER_IN'

/** Type of a condition, such as "greater than". */
export interface TriggerType {
  id: Id<'trigger type'>
  code: TriggerCode
  propertyType: PropertyType
}

export interface TriggerCondition {
  propertyId: PropertyId
  propertyName: string
  /** Only `propertyType` is set until a type is chosen. */
  type: Pick<TriggerType, 'propertyType'> & Partial<TriggerType>
  /** One number, several texts, or empty for booleans. */
  values: (number | string | null)[]
}

export interface Trigger {
  /** At most one per property. */
  conditions: TriggerCondition[]
  /** How often the conditions have to be met before the action runs. */
  occurrences: number
  /** Period for these occurrences in milliseconds; 0 for a single one. */
  timeFrame: number
}

/** A request opened by a rule; its texts may contain parameters. */
export interface RequestOpeningParams extends RequestDraft {
  /** Whether it is opened even if the item, or the rule itself, already has an open one. */
  itemMultiplicity?: boolean
  appletMultiplicity?: boolean
}

export interface NotificationDeliveryParams {
  info: { content?: string }
  recipients: { users: Pick<User, 'id' | 'firstName' | 'surname'>[]; categories: Pick<UserCategory, 'id' | 'description'>[] }
}

export type ActivityPlanningParams = Pick<ActivityPlan, 'checkList' | 'questions' | 'request' | 'daysDeadline'> & { type: 'DEADLINE' }

export interface StageAdvancementParams {
  line?: Pick<Item, 'id' | 'name'>
}

export const httpMethods = ['GET', 'POST', 'PUT', 'DELETE'] as const
export type HttpMethod = (typeof httpMethods)[number]
export const hasBody = (method?: HttpMethod | null) => method === 'POST' || method === 'PUT'

export interface ExternalSystem {
  httpRequest: {
    uri?: string
    method?: HttpMethod
    headers?: Record<string, string>
    /** Any JSON value. */
    body?: unknown
  }
}
export const normaliseExternalSystem = normaliser<ExternalSystem>(
  { httpRequest: {} },
  { httpRequest: normaliser<ExternalSystem['httpRequest']>({ uri: '' }) },
)

/** Parameters by type of action. */
export interface ActionParams {
  MNT_REQUEST_OPENING: RequestOpeningParams
  NOTIFICATION_DELIVERY: NotificationDeliveryParams
  MNT_ACTIVITY_PLANNING: ActivityPlanningParams
  PRD_STAGE_ADVANCEMENT: StageAdvancementParams
  EXTERNAL_SYSTEM: ExternalSystem
}
export type ActionCode = keyof ActionParams

export interface ActionType<Code extends ActionCode = ActionCode> {
  id: Id<'action type'>
  code: Code
}

/** `json` contains the parameters; undefined until they are loaded. */
export type Action = { [Code in ActionCode]: { type: ActionType<Code>; json?: ActionParams[Code] } }[ActionCode]

/** Parameters of an action; undefined if it is of another type. */
export const paramsOf = <Code extends ActionCode>({ type, json }: Action, code: Code) =>
  type.code === code ? (json as ActionParams[Code] | undefined) : undefined

/** Default values for missing parameters, by type of action. */
const paramsNormalisers: { [Code in ActionCode]?: Normalise<ActionParams[Code]> } = {
  NOTIFICATION_DELIVERY: normaliser<NotificationDeliveryParams>(
    { info: {}, recipients: { users: [], categories: [] } },
    { recipients: normaliser<NotificationDeliveryParams['recipients']>({ users: [], categories: [] }) },
  ),
  MNT_ACTIVITY_PLANNING: normaliser<ActivityPlanningParams>({ checkList: [], questions: [], request: {} }),
  EXTERNAL_SYSTEM: normaliseExternalSystem,
}
const normaliseParams = <Code extends ActionCode>(code: Code, params: ActionParams[Code]) => paramsNormalisers[code]?.(params)

/** An automation rule: the server runs an action when values of an item meet conditions. */
export interface Applet {
  id: AppletId
  name: string
  active: boolean
  moduleCode: 'TEL'
  objectType: 'ITEM'
  objectId: ItemId
  objectName: string
  trigger: Trigger
  /** Always contains one action. */
  actions: Action[]
  /** Older log entries belong to an earlier version of the rule. */
  lastModifiedTime?: number
}
export const normaliseApplet = normaliser<Applet>(
  { name: '', moduleCode: 'TEL', objectName: '', trigger: { conditions: [] }, actions: [] },
  {
    trigger: normaliser<Trigger>(
      { conditions: [] },
      { conditions: normaliser<TriggerCondition>({ propertyName: '', type: {}, values: [] }) },
    ),
    actions: ({ type, json }) => json && normaliseParams(type.code, json),
  },
)

export type ActionStatus = 'COMPLETED' | 'FAILED' | 'IN_PROGRESS'

export interface ExecutedAction {
  status: ActionStatus
  startDate: number
  actionType: ActionCode
  /** Error message. */
  output?: string | null
}

/** Log entry of an executed action. */
export interface ActionLog {
  appletName: string
  triggerType: TriggerCode | 'MULTI_CONDITION'
  /** The trigger as JSON; may be missing or invalid. */
  messagePayload?: string | null
  executedAction?: ExecutedAction[] | null
}
export const normaliseLogEntry = normaliser<ActionLog>({ appletName: '' })
