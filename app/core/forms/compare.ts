import { idOf, isPlain } from './draft'
import { isMeasured, measuredIn, position } from './lists'

/** For comparisons: dates as numbers, texts trimmed, and nothing for what is empty. */
function contentOf(value: unknown) {
  const plain = value instanceof Date ? value.getTime() : typeof value === 'string' ? value.trim() : value
  return plain === '' || plain === null || (Array.isArray(plain) && !plain.length) ? undefined : plain
}

/** The value of a field, also of a record that is missing. */
export const partOf = (value: unknown, name: string) => (isPlain(value) ? value[name] : undefined)

/** Whether two values have the same content; empty ones equal missing ones. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  const [first, second] = [contentOf(one), contentOf(other)]
  if (Array.isArray(first) && Array.isArray(second))
    return first.length === second.length && first.every((entry, index) => isSame(entry, second[index]))
  if (!isPlain(first ?? second) || !isPlain(second ?? first)) return Object.is(first, second)
  return Object.keys({ ...(first as object), ...(second as object) }).every(name => isSame(partOf(first, name), partOf(second, name)))
}

/** Whether a stored record has all data of a new one. Records chosen in it are compared by id, since choices tell other things of them. */
export function holds(stored: unknown, sent: unknown): boolean {
  if (isSame(sent, undefined)) return true
  if (Array.isArray(sent)) {
    if (!Array.isArray(stored)) return false
    // Measured values have their places; the server may leave out empty ones at the end, and give ids to the others.
    if (sent.every(isMeasured))
      return stored.length <= sent.length && sent.every((value, index) => isSame(measuredIn(stored[index]), measuredIn(value)))
    const left = [...(stored as unknown[])]
    return (
      sent.every(entry => {
        const index = left.findIndex(other => holds(other, entry))
        return index >= 0 && left.splice(index, 1)
      }) && !left.length
    )
  }
  if (!isPlain(sent)) return isSame(stored, sent)
  if (idOf(sent) !== undefined) return idOf(sent) === idOf(stored)
  return isPlain(stored) && Object.entries(sent).every(([name, value]) => name === position || holds(stored[name], value))
}

/** Whether a record without an id, such as a word that was typed, is the stored one. */
export const isStoredAs = (stored: unknown, sent: unknown) =>
  idOf(sent) === undefined && idOf(stored) !== undefined && !isSame(sent, undefined) && holds(stored, sent)

/** Whether what is stored can have come from what was sent: the server gives ids to new records, and shortens chosen ones. */
export function isFrom(stored: unknown, sent: unknown): boolean {
  if (isSame(stored, sent) || isStoredAs(stored, sent)) return true
  if (Array.isArray(stored) && Array.isArray(sent))
    return stored.length === sent.length && sent.every((entry, index) => isFrom(stored[index], entry))
  if (!isPlain(stored) || !isPlain(sent) || idOf(stored) !== idOf(sent)) return false
  const isShortened = (name: string) => idOf(sent) !== undefined && [stored[name], sent[name]].some(value => isSame(value, undefined))
  return Object.keys(sent).every(name => isShortened(name) || isFrom(stored[name], sent[name]))
}
