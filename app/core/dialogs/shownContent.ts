import { readJson } from '../readJson'

/** Content of a text dialog: objects and JSON text as indented JSON, anything else as text. */
export function shownContent(content: unknown): { json: string } | { text: string } {
  const parsed = typeof content === 'string' ? readJson(content) : content
  if (parsed) return { json: JSON.stringify(parsed, null, 2) }
  if (typeof content === 'string') return { text: content }
  return { text: content === undefined ? '' : JSON.stringify(content) }
}
