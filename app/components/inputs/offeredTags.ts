export interface AnyTag {
  /** Null for a new tag that isn't stored yet. */
  id: string | number | null
  description: string
  /** False for a tag that can't be removed. */
  editable?: boolean
}

export const isAlike = (text: string) => (tag: AnyTag) => tag.description.toLowerCase() === text.toLowerCase()

export const newTag = <Tag extends AnyTag>(description: string) => ({ id: null, description }) as Tag

/** Adds the typed text as a new tag, unless it already exists. */
export function offeredTags<Tag extends AnyTag>(found: Tag[], typed: string, chosen: Tag[]): Tag[] {
  const description = typed.trim()
  const isKnown = !description || [...found, ...chosen].some(isAlike(description))
  return isKnown ? found : [newTag<Tag>(description), ...found]
}
