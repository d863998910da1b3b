import type { ItemsFilter } from '../ItemsService'
import type { Tag } from '../records'

/** Filter with whole tags; converted to their descriptions for the server. */
export interface ItemsChoice extends Omit<ItemsFilter, 'tag'> {
  tag: Tag[]
}

export const noChoice: ItemsChoice = { type: [], tag: [] }

export const filterOf = ({ tag, ...choice }: ItemsChoice): ItemsFilter => ({ ...choice, tag: tag.map(({ description }) => description) })
