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

/** What a value can do that a rule watches for. */
export interface TriggerType {
  id: Id<'trigger type'>
  code: TriggerCode
  propertyType: PropertyType
}

export interface TriggerCondition {
  propertyId: PropertyId
  propertyName: string
  /** Until one is chosen, only the kind of value is known. */
  type: Pick<TriggerType, 'propertyType'> & Partial<TriggerType>
  /** One number, some texts, or nothing for yes and no. */
  values: (number | string | null)[]
}

export interface Trigger {
  /** Each property at most once. */
  conditions: TriggerCondition[]
  /** How often the conditions have to come about before the action runs. */
  occurrences: number
  /** In milliseconds: within so long; 0 for a single occurrence. */
  timeFrame: number
}

/** A request that a rule opens: texts may hold tokens. */
export interface RequestOpeningParams extends RequestDraft {
  /** Whether other open requests of the item, and of the rule itself, are no hindrance. */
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

/** What each kind of action is told. */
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

/** Its parameters are missing until they are known. */
export type Action = { [Code in ActionCode]: { type: ActionType<Code>; json?: ActionParams[Code] } }[ActionCode]

/** The parameters of an action of this kind, and nothing of any other. */
export const paramsOf = <Code extends ActionCode>({ type, json }: Action, code: Code) =>
  type.code === code ? (json as ActionParams[Code] | undefined) : undefined

/** What the parameters of an action may lack, by its kind. */
const paramsNormalisers: { [Code in ActionCode]?: Normalise<ActionParams[Code]> } = {
  NOTIFICATION_DELIVERY: normaliser<NotificationDeliveryParams>(
    { info: {}, recipients: { users: [], categories: [] } },
    { recipients: normaliser<NotificationDeliveryParams['recipients']>({ users: [], categories: [] }) },
  ),
  MNT_ACTIVITY_PLANNING: normaliser<ActivityPlanningParams>({ checkList: [], questions: [], request: {} }),
  EXTERNAL_SYSTEM: normaliseExternalSystem,
}
const normaliseParams = <Code extends ActionCode>(code: Code, params: ActionParams[Code]) => paramsNormalisers[code]?.(params)

/** A rule: when values of an item do something, the server does something else. */
export interface Applet {
  id: AppletId
  name: string
  active: boolean
  moduleCode: 'TEL'
  objectType: 'ITEM'
  objectId: ItemId
  objectName: string
  trigger: Trigger
  /** Always one. */
  actions: Action[]
  /** What ran before it ran as the rule was then. */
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
  /** Why it has failed. */
  output?: string | null
}

/** An action that was run, with what led to it. */
export interface ActionLog {
  appletName: string
  triggerType: TriggerCode | 'MULTI_CONDITION'
  /** JSON text; may be missing or broken. */
  messagePayload?: string | null
  executedAction?: ExecutedAction[] | null
}
export const normaliseLogEntry = normaliser<ActionLog>({ appletName: '' })
