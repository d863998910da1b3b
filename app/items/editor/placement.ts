import type { ItemParent } from '../records'
import { type ItemType, itemTypes } from '@/core/constants'

const { businessUnit, line } = itemTypes

/** Types that aren't allowed below these parents. A line needs a business unit above it. Below a line, and for customers, neither is allowed. */
export function disallowedTypes(above: readonly Pick<ItemParent, 'type'>[], isCustomers: boolean): ItemType[] {
  const types = above.map(({ type }) => type)
  if (isCustomers || types.includes(line)) return [businessUnit, line]
  return types.includes(businessUnit) ? [] : [line]
}

/** Preset type of an item: generic if lines and business units aren't allowed there; a warehouse keeps its type. */
export function presetType(disallowed: readonly ItemType[], stored?: ItemType): ItemType | undefined {
  if (!disallowed.includes(businessUnit)) return stored
  return stored && !disallowed.includes(stored) ? stored : itemTypes.generic
}
