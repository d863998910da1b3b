export interface AnyTag {
  /** Null for a tag that was typed and not stored yet. */
  id: string | number | null
  description: string
  /** False for a tag that can't be taken off. */
  editable?: boolean
}

export const isAlike = (text: string) => (tag: AnyTag) => tag.description.toLowerCase() === text.toLowerCase()

export const newTag = <Tag extends AnyTag>(description: string) => ({ id: null, description }) as Tag

/** What was typed can become a tag of its own, unless there is such a one. */
export function offeredTags<Tag extends AnyTag>(found: Tag[], typed: string, chosen: Tag[]): Tag[] {
  const description = typed.trim()
  const isKnown = !description || [...found, ...chosen].some(isAlike(description))
  return isKnown ? found : [newTag<Tag>(description), ...found]
}
