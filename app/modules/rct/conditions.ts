import type { RequestOpeningParams, TriggerCondition } from './records'
import { telValuetype } from '@/modules/tel/shared/values'

/** Type and name of a watched property, such as `NUM - Pressure`. */
export const conditionName = ({ propertyName, type }: Pick<TriggerCondition, 'propertyName' | 'type'>) =>
  `${telValuetype(type.propertyType, true).toUpperCase()} - ${propertyName}`

/** Whether a rule opens a request if the item, or the rule itself, already has an open one. */
export const openingPolicies = [
  { itemMultiplicity: false, appletMultiplicity: false, label: 'rct_no_multi_request' },
  { itemMultiplicity: true, appletMultiplicity: false, label: 'rct_multi_item_request' },
  { itemMultiplicity: false, appletMultiplicity: true, label: 'rct_multi_applet_request' },
  { itemMultiplicity: true, appletMultiplicity: true, label: 'rct_multi_request' },
] as const

export const policyOf = ({ itemMultiplicity, appletMultiplicity }: RequestOpeningParams) =>
  openingPolicies.find(
    policy => policy.itemMultiplicity === Boolean(itemMultiplicity) && policy.appletMultiplicity === Boolean(appletMultiplicity),
  )!
