import type { RequestOpeningParams, TriggerCondition } from './records'
import { telValuetype } from '@/modules/tel/shared/values'

/** A watched property, with its kind of value in short: `NUM - Pressure`. */
export const conditionName = ({ propertyName, type }: Pick<TriggerCondition, 'propertyName' | 'type'>) =>
  `${telValuetype(type.propertyType, true).toUpperCase()} - ${propertyName}`

/** When a rule may open a request although there are open ones, of the item or its own. */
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
