import type { Collection } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import type { TagRecord } from '../records.ts'

/** The group's tag with this text; a missing one is created. */
export const tagOf = (tags: Collection<TagRecord>, groupId: number, description: string) =>
  tags.first(tag => tag.groupId === groupId && tag.description.toLowerCase() === description.toLowerCase())
  ?? tags.add({ groupId, description })

/** The ids of the tags in a form. Missing tags are created, and empty texts ignored. */
export const tagIdsIn = (tags: Collection<TagRecord>, groupId: number, sent: Fields[]) =>
  sent
    .map(tag => tag.text('description').trim())
    .filter(Boolean)
    .map(description => tagOf(tags, groupId, description).id)
