/*
 * Holds the filter for the list of rules and reduces it to a query.
 */
import type { AppletsQuery } from '../AppletService'
import type { WatchableProperty } from '../RctPropertiesService'
import type { Item } from '@/items/records'

/** Contains whole records instead of ids, to show their names. */
export interface AppletsFilter {
  moduleCode: 'TEL'
  objectType: 'ITEM'
  item?: Item | null
  properties: WatchableProperty[]
  active?: boolean | null
}

/**
 * Without an item `objectId` is left out, whereas no properties still give an empty `propertyId`
 * array.
 */
export const queryOf = ({ item, properties, ...rest }: AppletsFilter): AppletsQuery => ({
  ...rest,
  ...(item && { objectId: item.id }),
  propertyId: properties.map(({ id }) => id),
})
