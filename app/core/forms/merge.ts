import { isFrom, isSame, isStoredAs, partOf } from './compare'
import { idOf, isPlain, snapshotOf, writable } from './draft'
import { contentOf, keysFor, weave } from './entries'
import { type Key, listKinds, position, titleOf } from './lists'

export { holds, isSame } from './compare'

/*
 * Puts a user's changes on the record as it is stored by now, which others may have changed too.
 *
 * - What can be changed separately is a field, a field of a list entry that can be recognised (`lists.ts`), and whether an entry
 *   is in a list. Everything else in a list is one value, and so are the fields named by `together`.
 * - Whoever is the same record on both sides is merged field by field: nothing is compared by its id alone. `isReplaced` decides
 *   whatever isn't merged in parts.
 * - The draft keeps its objects and lists, since parts of the form hold them: the changes of others are written into them.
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
  /** Those that were sent since. Each may be stored or not, if its response was lost. */
  sent?: readonly Sent<Value>[]
}
type Versions<Value = unknown> = Required<Known<Value>>

/** Something that both sides have changed: the path of the field, and in a list the title of the entry. */
export interface Conflict {
  fields: string[]
  entry?: string
}
/** Where a value belongs in the record, and what becomes of conflicts. */
interface Place extends Conflict {
  /** Name of the innermost field. */
  name: string
  tell: (conflict: Conflict) => void
  /** Conflicts end with the value of the others. */
  givesWay: boolean
}

type Fields = Record<string, unknown>
type Entries = Map<Key, unknown>

const partsOf = <Whole, Part>({ read, sent }: Versions<Whole>, part: (version: Whole) => Part): Versions<Part> => ({
  read: part(read),
  sent: sent.map(({ record, from }) => ({ record: part(record), from: part(from) })),
})

/** Whether the stored value replaces the one in the draft. */
function isReplaced({ read, sent }: Versions, own: unknown, now: unknown, at: Place): boolean {
  if (isSame(own, now) || isStoredAs(now, own)) return true
  const stored = sent.find(({ record, from }) => !isSame(record, from) && !isSame(now, from) && isFrom(now, record))
  if (stored) return isSame(stored.record, own)
  if (isSame(read, own)) return true
  // Who chooses another record doesn't undo what somebody has changed in the first one.
  if (isSame(read, now) || (idOf(read) !== undefined && idOf(read) === idOf(now) && idOf(read) !== idOf(own))) return false
  at.tell(at)
  return at.givesWay
}

function mergeValue(known: Versions, own: unknown, now: unknown, at: Place): unknown {
  // Nobody else has changed it: it stays as the user has it, with the order and the flags that the form gave it.
  if ([known.read, ...known.sent.map(({ record }) => record)].every(version => isSame(version, now))) return own
  const isList = [own, now].some(Array.isArray) && [own, now].every(value => Array.isArray(value ?? []))
  const isRecord = isPlain(own) && isPlain(now) && idOf(own) === idOf(now)
  if (isList) return mergeList(known, listOf(own), listOf(now), at)
  if (isRecord) return mergeRecord({ ...known, read: idOf(known.read) === idOf(now) ? known.read : undefined }, writable(own), now, at)
  // What is equal stays: a space at the end may be followed by another word.
  return !isSame(own, now) && isReplaced(known, own, now, at) ? snapshotOf(now) : own
}

/** Writes others' changes into a record. What belongs to its list is taken from there. */
function mergeRecord({ read, sent }: Versions, own: Fields, now: Fields, at: Place, listed: unknown[] = []) {
  // One that was chosen or added since the last read is known as it was sent, if that is what is stored.
  const versions = { read: read ?? sent.find(({ record }) => isFrom(now, record))?.record, sent }
  for (const name of Object.keys({ ...now, ...own })) {
    const place = { ...at, name, fields: at.entry === undefined ? [...at.fields, name] : at.fields }
    const parts = partsOf(versions, version => partOf(version, name))
    const value = listed.includes(name) ? now[name] : mergeValue(parts, own[name], now[name], place)
    if (value === undefined) delete own[name]
    else own[name] = value
  }
  return own
}

const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : [])

function mergeList(known: Versions, own: unknown[], now: unknown[], at: Place) {
  const kind = listKinds[at.name] ?? {}
  const lists = partsOf(known, listOf)
  const placeOf = (entry: unknown): Place => ({ ...at, entry: at.entry ?? titleOf(entry) })
  const key = keysFor(kind, { ...lists, own, now })
  if (!key) {
    if (!isReplaced(known, own, now, at)) return own
    const entries = now.map((entry, index) => mergeValue({ read: snapshotOf(own[index]), sent: [] }, own[index], entry, at))
    return write(own, entries)
  }
  // Older data may have two preferred entries: nobody has changed that here.
  if (isSame(own, now)) return own

  const byKey = (list: unknown[]): Entries => new Map(list.map(entry => [key(entry), entry]))
  const versions = partsOf(lists, byKey)
  const [mine, theirs] = [own, now].map(byKey) as [Entries, Entries]

  const order = mergeOrder(versions, mine, theirs, kind.isChosen || at)
  const setFlag = kind.flag && flagSetter(versions, mine, theirs, kind.flag, at)
  /** Fields of the entries that are taken from there. */
  const listed = [position, kind.flag, !kind.isTyped && kind.by]

  /** What becomes of an entry; undefined if it is gone. */
  function mergeEntry(id: Key): unknown {
    const [known, own, now] = [partsOf(versions, version => version.get(id)), mine.get(id), theirs.get(id)]
    const place = placeOf(known.read ?? own ?? now)
    if (isPlain(own) && isPlain(now)) return mergeRecord(known, writable(own), now, place, listed)
    if (own === undefined && known.read !== undefined && kind.isChosen) return undefined
    // Whether an entry is there comes before what it holds.
    const presenceOf = (entry: unknown) => entry !== undefined && [contentOf(entry, kind)]
    if (isReplaced(partsOf(known, presenceOf), presenceOf(own), presenceOf(now), place)) return snapshotOf(now)
    // Others have deleted it: it goes out as a new one, since another one may have its place by now.
    if (isPlain(own) && known.read !== undefined && !kind.isChosen)
      return Object.assign(writable(own), { id: undefined, [position]: undefined })
    return own
  }
  const merged: Entries = new Map(order.map(id => [id, mergeEntry(id)] as const).filter(([, entry]) => entry !== undefined))

  if (setFlag) setFlag(merged)
  return write(own, [...merged.values()])
}

/** The order is one value: that of the entries which both have. New ones of others go before own ones. `true` takes it from there. */
function mergeOrder(versions: Versions<Entries>, mine: Entries, theirs: Entries, at: Place | true) {
  const isKnown = (id: Key) => versions.read.has(id) || versions.sent.some(({ record }) => record.has(id))
  const sharedIn = (entries: Entries) => [...entries.keys()].filter(id => isKnown(id) && mine.has(id) && theirs.has(id))
  const orders = partsOf(versions, sharedIn)
  for (const { record } of orders.sent) weave(orders.read, record)
  const order = sharedIn(at === true || isReplaced(orders, sharedIn(mine), sharedIn(theirs), at) ? theirs : mine)
  weave(order, theirs.keys())
  weave(order, mine.keys())
  return order
}

/** For the flag that one entry has. Who has it is read before the entries are merged, since merging writes into them. */
function flagSetter(versions: Versions<Entries>, mine: Entries, theirs: Entries, flag: string, at: Place) {
  const flaggedIn = (entries: Entries) => [...entries].find(([, entry]) => partOf(entry, flag) === true)?.[0]
  const before = flaggedIn(versions.read)
  /** False if nobody has it, undefined in an empty list. To take out the one that had it is no choice of nobody. */
  const holderIn = (entries: Entries) =>
    entries.size ? (flaggedIn(entries) ?? (before !== undefined && !entries.has(before) && before)) : undefined
  const [own, now, known] = [holderIn(mine), holderIn(theirs), partsOf(versions, holderIn)]
  // In a list that was empty, the first entry gets it by itself.
  const place = versions.read.size ? at : { ...at, tell: () => {}, givesWay: true }

  return (merged: Entries) => {
    const isLeft = (id?: Key | false) => id === false || (id !== undefined && merged.has(id))
    // If that of one side is gone, it is the other side's; if both are, the first one, or none where nobody has chosen another.
    let holder = [own, now, own !== now && [...merged.keys()][0]].find(isLeft)
    if (isLeft(own) && isLeft(now)) holder = isReplaced(known, own, now, place) ? now : own
    for (const [id, entry] of merged) if (isPlain(entry) && (entry[flag] === true) !== (id === holder)) entry[flag] = id === holder
  }
}

/** Makes a list what another one is. */
function write(list: unknown[], entries: unknown[]) {
  list.splice(0, Infinity, ...entries)
  return list
}

interface Options<Value> {
  /** Fields that depend on each other: they stay as one of the sides has them. */
  together?: readonly (keyof Value & string)[]
  tell?: (conflict: Conflict) => void
  givesWay?: boolean
}

/** Writes into `draft` what others have changed: the user's changes lie between what is `known` and the draft. */
export function mergeInto<Value extends object>(
  draft: Value,
  { read, sent = [] }: Known<Value>,
  now: Value,
  { together = [], tell = () => {}, givesWay = false }: Options<Value> = {},
) {
  const at: Place = { name: '', fields: [], tell, givesWay }
  const groupOf = (record: Value) => Object.fromEntries(together.map(name => [name, record[name]]))
  const differing = together.filter(name => !isSame(draft[name], now[name]))
  const tellAll = () => differing.forEach(name => tell({ fields: [name] }))
  const isGroupReplaced = isReplaced(partsOf({ read, sent }, groupOf), groupOf(draft), groupOf(now), { ...at, tell: tellAll })
  // The side that wins is the one that has changed them.
  const group = isGroupReplaced ? snapshotOf(groupOf(draft)) : groupOf(now)
  const versions = partsOf({ read, sent }, record => ({ ...record, ...group }))
  mergeRecord(versions, draft as Fields, now as Fields, at)
}

/** The draft with what others have changed, as a copy. */
export function merge<Value extends object>(known: Known<Value>, own: Value, now: Value, options?: Options<Value>): Value {
  const merged = snapshotOf(own)
  mergeInto(merged, known, now, options)
  return merged
}

/** Makes a draft what another version of it is. */
export const reset = <Value extends object>(draft: Value, version: Value) => mergeInto(draft, { read: snapshotOf(draft) }, version)
