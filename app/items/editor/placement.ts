import type { ItemParent } from '../records'
import { type ItemType, itemTypes } from '@/core/constants'

const { businessUnit, line } = itemTypes

/** A line stands in a business unit, and beneath it there are neither; a customer's items have no such structure. */
export function misplacedTypes(above: readonly Pick<ItemParent, 'type'>[], isCustomers: boolean): ItemType[] {
  const types = above.map(({ type }) => type)
  if (isCustomers || types.includes(line)) return [businessUnit, line]
  return types.includes(businessUnit) ? [] : [line]
}

/** Where nothing structural can stand an item opens as an ordinary one; a warehouse there stays one, with its stock. */
export function presetType(misplaced: readonly ItemType[], stored?: ItemType): ItemType | undefined {
  if (!misplaced.includes(businessUnit)) return stored
  return stored && !misplaced.includes(stored) ? stored : itemTypes.generic
}
