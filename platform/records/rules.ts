import type { ActionLog, ActionStatus, Applet } from '../../app/modules/rct/records.ts'
import type { Message } from '../core/refusal.ts'
import type { Sent } from '../records.ts'

/** A rule on the sensor values of an item. */
export interface AppletRecord extends Sent<Omit<Applet, 'id' | 'objectId' | 'lastModifiedTime' | 'trigger'>> {
  id: number
  groupId: number
  objectId: number
  lastModifiedTime: number
  trigger: Sent<Omit<Applet['trigger'], 'conditions'>> & { conditions: ConditionRecord[] }
}
export type ConditionRecord = Omit<Sent<Applet['trigger']['conditions'][number]>, 'propertyId'> & { propertyId: number }

/** An action that a rule has run. */
export interface ActionLogRecord extends Omit<Sent<ActionLog>, 'executedAction'> {
  id: number
  groupId: number
  appletId: number
  itemId: number
  status: ActionStatus
  startDate: number
  actionType: Applet['actions'][number]['type']['code']
  /** Why the action failed: a message of the platform, or the response of an external system. */
  output: Message | string | null
}
