import { isPlain } from './draft'
import { isEquivalent } from './isEquivalent'
import { withKeyOf } from './keyOf'
import { mergeLists } from './mergeLists'

/*
 * Puts a user's changes on the record as it is stored by now, which others may have changed too.
 *
 * - What can be changed separately is a field, a field of a list entry that can be recognised (`mergeLists.ts`), and whether a
 *   chosen record or code is in a list. Everything else in a list is one value, and so are the fields named by `together`.
 * - What only one side has changed is taken from there. Where both have changed the same to different values, that is a
 *   conflict: it is reported, and the user's own value stays.
 * - What the server holds because of a save without a response is no change by others.
 */

/** A version that was sent, and the one that it was made from: only the difference is the user's change. */
export interface Sent<Value> {
  record: Value
  from: Value
}
/** The versions that the server may hold without anybody else's doing. */
export interface Known<Value> {
  /** The stored record as it was read last. */
  read: Value
  /** Those whose response was lost, so that they may or may not be stored. */
  sent?: readonly Sent<Value>[]
}

/** Something that both sides have changed: the path of the field, and in a list the title of the entry. */
export interface Conflict {
  fields: string[]
  entry?: string
}

/** Where a value belongs in the record, and what becomes of conflicts. */
export interface Place extends Conflict {
  /** Name of the innermost field. */
  name?: string
  tell: (conflict: Conflict) => void
  /** Conflicts end with the value of the others. */
  givesWay: boolean
}
export type Versions = Required<Known<unknown>>

export const idOf = (value: unknown) =>
  isPlain(value) ? [value.id, value.vrkId].find(id => id !== undefined && id !== null && id !== '') : undefined

/** For comparisons: dates as numbers, texts trimmed, and nothing for what is empty. */
function contentOf(value: unknown) {
  const plain = value instanceof Date ? value.getTime() : typeof value === 'string' ? value.trim() : value
  return plain === '' || plain === null || (Array.isArray(plain) && !plain.length) ? undefined : plain
}

/** Whether two values have the same content; empty ones equal missing ones. */
export function isSame(one: unknown, other: unknown): boolean {
  const [first, second] = [contentOf(one), contentOf(other)]
  if (Array.isArray(first) && Array.isArray(second))
    return first.length === second.length && first.every((entry, index) => isSame(entry, second[index]))
  if (!isPlain(first ?? second) || !isPlain(second ?? first)) return Object.is(first, second)
  return Object.keys({ ...(first as object), ...(second as object) }).every(name => isSame(partOf(first, name), partOf(second, name)))
}
const partOf = (value: unknown, name: string) => (isPlain(value) ? value[name] : undefined)

/** Index of an entry in its list, which also changes when others are added or removed. */
export const positionField = 'sequenceOrderNumber'
/** Flags that only one entry of a list may have. */
export const uniqueFlags = ['preferred', 'defaultVersion']
/** Whether a field of an entry belongs to the list, which merges it for all of them. */
const isOfList = (name: string, value: unknown) => name === positionField || (uniqueFlags.includes(name) && typeof value !== 'object')

/** Whether an entry is nothing but a value, such as one of several measured ones. */
const isValue = (entry: unknown) => !isPlain(entry) || Object.keys(entry).every(name => name === 'value')

const valueOf = (entry: unknown) => (isPlain(entry) ? entry.value : entry)

/** Whether a stored record has all data of a new one. Records chosen in it are compared by id, since choices tell other things of them. */
export function holds(stored: unknown, sent: unknown): boolean {
  if (isSame(sent, undefined)) return true
  if (Array.isArray(sent)) {
    if (!Array.isArray(stored)) return false
    // Plain values have their places; the server may leave out empty ones at the end, and give ids to the others.
    if (sent.every(isValue))
      return stored.length <= sent.length && sent.every((value, index) => isSame(valueOf(stored[index]), valueOf(value)))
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
  return isPlain(stored) && Object.entries(sent).every(([name, value]) => name === positionField || holds(stored[name], value))
}

/** The same as `isSame`, but records chosen in a field are compared by id alone, and one without an id with what is stored of it. */
export function isAlike(one: unknown, other: unknown, isEntry = false): boolean {
  const [first, second] = [contentOf(one), contentOf(other)]
  if (Array.isArray(first) && Array.isArray(second))
    return first.length === second.length && first.every((entry, index) => isAlike(entry, second[index], true))
  if (!isPlain(first) || !isPlain(second)) return isSame(first, second)
  const [id, otherId] = [idOf(first), idOf(second)]
  if (id !== undefined && otherId !== undefined && !isEntry) return id === otherId
  if (id === undefined && otherId !== undefined) return !isSame(first, undefined) && holds(second, first)
  if (id !== undefined && otherId === undefined) return isAlike(second, first)
  return Object.keys({ ...first, ...second }).every(name => isAlike(first[name], second[name]))
}

/** Merges a value that is never changed in parts. */
export function mergeWhole({ read, sent }: Versions, own: unknown, now: unknown, at: Place): unknown {
  // Markers on maps get their ids from the program, so that two people may give the same one.
  const equals = at.fields.includes('markers') ? isSame : (one: unknown, other: unknown) => isAlike(one, other)
  if (equals(own, now)) return now
  if (sent.some(({ record, from }) => !equals(record, from) && equals(record, now))) return own
  if (equals(read, own)) return now
  if (equals(read, now)) return own
  at.tell(at)
  return at.givesWay ? now : own
}

function mergeFields({ read, sent }: Versions, own: Record<string, unknown>, now: Record<string, unknown>, at: Place) {
  const merged = Object.keys({ ...now, ...own }).map(name => {
    if (at.entry !== undefined && isOfList(name, now[name])) return [name, now[name]] as const
    const versions = {
      read: partOf(read, name),
      sent: sent.map(({ record, from }) => ({ record: partOf(record, name), from: partOf(from, name) })),
    }
    const place = { ...at, name, fields: at.entry === undefined ? [...at.fields, name] : at.fields }
    return [name, mergeValue(versions, own[name], now[name], place)] as const
  })
  // What one side has removed leaves no trace.
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined))
}

/** Whether own and stored version are the same record, so that their fields can be merged. */
const isOneRecord = (read: unknown, own: unknown, now: unknown) =>
  isPlain(own) && isPlain(read) && idOf(own) === idOf(read) && [undefined, idOf(now)].includes(idOf(read))

export function mergeValue(versions: Versions, own: unknown, now: unknown, at: Place): unknown {
  const { read, sent } = versions
  if (!sent.length && isSame(read, now)) return own
  const values = [read, own, now]
  let merged: unknown
  if (values.some(Array.isArray) && values.every(value => Array.isArray(value ?? []))) merged = mergeLists(versions, own, now, at)
  else if (isPlain(now) && isOneRecord(read, own, now)) merged = mergeFields(versions, own as Record<string, unknown>, now, at)
  else return mergeWhole(versions, own, now, at)
  // Unchanged objects stay the same ones, and changed ones keep their components.
  if (isEquivalent(merged, own)) return own
  return isPlain(own) ? withKeyOf(own, merged as object) : merged
}

interface Options<Value> {
  /** Fields that depend on each other: they stay as one of the sides has them. */
  together?: readonly (keyof Value & string)[]
  tell?: (conflict: Conflict) => void
  givesWay?: boolean
}

/** The stored record `now` with the user's changes, which lie between what is `known` and his `own` version. Changes none of them. */
export function merge<Value extends object>(
  { read, sent = [] }: Known<Value>,
  own: Value,
  now: Value,
  { together = [], tell = () => {}, givesWay = false }: Options<Value> = {},
): Value {
  const at: Place = { fields: [], tell, givesWay }
  const groupOf = (record: Value) => Object.fromEntries(together.map(name => [name, record[name]]))
  const changed = together.find(name => !isSame(read[name], own[name])) ?? ''
  const group = mergeWhole(
    { read: groupOf(read), sent: sent.map(({ record, from }) => ({ record: groupOf(record), from: groupOf(from) })) },
    groupOf(own),
    groupOf(now),
    { ...at, fields: [changed] },
  )
  const [ownWhole, nowWhole] = together.length ? [own, now].map(record => ({ ...record, ...(group as object) })) : [own, now]
  return mergeValue({ read, sent }, ownWhole, nowWhole, at) as Value
}
