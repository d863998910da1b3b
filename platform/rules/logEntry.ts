import type { Value } from '../../app/modules/tel/records.ts'
import type { ActionLogRecord, AppletRecord, ConditionRecord } from '../records.ts'

/** The log entry of an action, with the value that triggered the rule. */
export const logEntryOf = (
  { id: appletId, groupId, name: appletName, objectId: itemId, objectName, trigger, actions }: AppletRecord,
  { propertyName, type }: ConditionRecord,
  value: Value,
) =>
  ({
    appletId,
    groupId,
    appletName,
    itemId,
    actionType: actions[0]!.type.code,
    triggerType: trigger.conditions.length > 1 ? ('MULTI_CONDITION' as const) : type.code!,
    messagePayload: JSON.stringify({ type: type.propertyType, value, propertyName, objectName }),
  }) satisfies Partial<ActionLogRecord>
