/*
 * Requests what the wizard offers for conditions and actions: the trigger types of one property,
 * the action types, and a template with default texts for a chosen action. All of them go through
 * `path`, so they share the resource root of the rules module. Only the template request reduces
 * the conditions to the fields it sends.
 */
import type { ActionType, TriggerCondition, TriggerType } from './records'
import type { PropertyId } from '@/modules/tel/records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getList, postFor } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath(modules.rct, rest)

/** Types of conditions that a property supports. */
export const getTriggers = (moduleCode: 'TEL', propertyId: PropertyId) =>
  getList<TriggerType>(path('triggerTypes'), { moduleCode, propertyId })
export const getActions = () => getList<ActionType>(path('actionTypes'))

/** Default texts of an action. */
export const getActionTemplate = <Template>(conditions: readonly TriggerCondition[], actionTypeId: ActionType['id']) =>
  postFor<{ template: Template }>(
    path('triggerActionTemplates'),
    {
      actionTypeId,
      conditions: conditions.map(({ type, propertyName }) => ({ triggerTypeId: type.id, propertyName, propertyType: type.propertyType })),
    },
    undefined,
    { mayGiveUp: true },
  )
