import type { Collection } from '../core/collection.ts'
import type { TagRecord } from '../records.ts'

/** The group's tag with this text; a missing one is created. */
export const tagOf = (tags: Collection<TagRecord>, groupId: number, description: string) =>
  tags.first(tag => tag.groupId === groupId && tag.description.toLowerCase() === description.toLowerCase())
  ?? tags.add({ groupId, description })
