import type { ItemsFilter } from '../ItemsService'
import type { Tag } from '../records'

/** What the user filters items by; the server wants the descriptions of tags. */
export interface ItemsChoice extends Omit<ItemsFilter, 'tag'> {
  tag: Tag[]
}

export const noChoice: ItemsChoice = { type: [], tag: [] }

export const filterOf = ({ tag, ...choice }: ItemsChoice): ItemsFilter => ({ ...choice, tag: tag.map(({ description }) => description) })
