import type { ItemParent } from './records'

/** Path from the root of the tree to an item. */
export const lineageOf = (item?: ItemParent | null): ItemParent[] => (item ? [...lineageOf(item.parent), item] : [])
