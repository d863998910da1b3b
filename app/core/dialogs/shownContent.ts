import { readJson } from '../readJson'

/** Text dialogs show data as indented JSON, and everything that isn't data as text. */
export function shownContent(content: unknown): { json: string } | { text: string } {
  const parsed = typeof content === 'string' ? readJson(content) : content
  if (parsed) return { json: JSON.stringify(parsed, null, 2) }
  if (typeof content === 'string') return { text: content }
  return { text: content === undefined ? '' : JSON.stringify(content) }
}
