import type { ItemParent } from '../records'
import { type ItemType, itemTypes } from '@/core/constants'

const { businessUnit, line } = itemTypes

/** A line stands in a business unit, and beneath it there are neither; a customer's items have no such structure. */
export function misplacedTypes(above: readonly Pick<ItemParent, 'type'>[], isCustomers: boolean): ItemType[] {
  const types = above.map(({ type }) => type)
  if (isCustomers || types.includes(line)) return [businessUnit, line]
  return types.includes(businessUnit) ? [] : [line]
}
