import type { ItemParent } from './records'

/** From the top of the tree down to the given item. */
export const lineageOf = (item?: ItemParent | null): ItemParent[] => (item ? [...lineageOf(item.parent), item] : [])
