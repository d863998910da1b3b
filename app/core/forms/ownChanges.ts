import { isPlain, originalOf } from './draft'
import { isEquivalent } from './isEquivalent'

/*
 * Three-way merge of concurrent edits to a record, field by field: `base` is the record as the user loaded it, `draft` the user's
 * version, and `current` the one stored now, with the changes of others.
 *
 * - Fields that the user hasn't changed keep their stored value. If both sides have changed a field, this is a conflict: it is
 *   reported, and the user's value wins.
 * - Texts are compared trimmed. Empty texts and lists equal missing ones.
 * - A record that is chosen in a field, such as an item, is compared only by its identifier, because choice lists return other
 *   fields of it than the stored record. A new word, such as a tag, has `id: null` and equals the stored one of the same name.
 * - List entries are matched by `id`, `vrkId` or `number`; else by the record that they refer to (`subjects`); else by address,
 *   name or description. Plain values are matched by index, as long as the length of the list is unchanged.
 * - A new entry has no `id` yet. It is considered stored if an added entry of the stored list contains all of its data.
 * - If entries can't be matched, the whole list is a conflict, and the user's list wins.
 *
 * A new kind of list works without changes if its entries have an identifier or a name. If they are only identified by another
 * record, add the field of that record to `subjects`. If only one entry may have a flag set, add that flag to `uniqueFlags`.
 */

/** Path of a field, and in a list the title of the entry. */
interface Place {
  fields: string[]
  entry?: string
}
/** A field that both sides have changed, with the value of the others. */
export interface Conflict extends Place {
  theirs: unknown
}
type Tell = (conflict: Conflict) => void
/** Three-way merge; `tell` is called for each conflict. */
export type Join<Value> = (base: Value, draft: Value, current: Value, tell?: Tell) => Value

type Key = string | number
const isKey = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')

/** Fields with a record that identifies an entry without an identifier of its own. */
const subjects = ['user', 'role', 'item', 'line', 'product', 'property']
const nameOf = ({ address, name, description }: Record<string, unknown>) => [address, name, description].find(isKey)
const idOf = (value: unknown) => (isPlain(value) ? [value.id, value.vrkId].find(isKey) : undefined)

/** Key by which list entries are matched. */
function keyOf(entry: unknown): Key | undefined {
  if (!isPlain(entry)) return isKey(entry) ? entry : undefined
  const { number, component } = entry
  if (isPlain(component)) return nameOf(component)
  return (
    [idOf(entry), number].find(isKey)
    ?? subjects.map(subject => (isPlain(entry[subject]) ? keyOf(entry[subject]) : undefined)).find(isKey)
    ?? nameOf(entry)
  )
}

/** Whether an entry is a new word, such as a tag, that isn't stored yet. */
const isNewWord = (entry: unknown) => isPlain(entry) && entry.id === null && isKey(nameOf(entry))
/** Whether one is a new word, and the other one the stored entry of the same name. */
const isSameWord = (one: unknown, other: unknown) =>
  isNewWord(one) !== isNewWord(other) && isPlain(one) && isPlain(other) && nameOf(one) === nameOf(other)

/** Returns a function that finds the entry of `list` matching one of another list. */
function matcherFor(list: unknown[]) {
  const known = new Map(list.map(entry => [keyOf(entry), entry]))
  known.delete(undefined)
  const typed = list.filter(isNewWord)
  return (entry: unknown) => known.get(keyOf(entry)) ?? (isNewWord(entry) ? list : typed).find(other => isSameWord(entry, other))
}

/** Normalises a value for comparison: dates as numbers, texts trimmed, empty values as undefined. */
function normalised(value: unknown) {
  const plain = value instanceof Date ? value.getTime() : typeof value === 'string' ? value.trim() : value
  return plain === '' || plain === null || (Array.isArray(plain) && !plain.length) ? undefined : plain
}
const isSame = (one: unknown, other: unknown) => isEquivalent(normalised(one), normalised(other)) || isSameWord(one, other)

/** Whether an entry is a plain value, or an object with nothing but a `value`. */
const isValue = (entry: unknown) => !isPlain(entry) || Object.keys(entry).every(name => name === 'value')
/** Whether an entry is only identified by its name, so that a renamed one looks like a new one. */
const isOnlyNamed = (entry: unknown) => isPlain(entry) && keyOf(entry) === nameOf(entry)

/** Index of an entry in its list. Never a conflict, since it also changes when other entries are added or removed. */
const positionField = 'sequenceOrderNumber'

/** Whether a stored record contains all data of one that was sent. */
export function holds(whole: unknown, part: unknown): boolean {
  if (Array.isArray(part)) {
    // The server may omit empty values at the end.
    return (
      Array.isArray(whole)
      && whole.length <= part.length
      && part.every((entry, place) => (isValue(entry) ? [whole[place]] : whole).some(other => holds(other, entry)))
    )
  }
  if (!isPlain(part)) return normalised(part) === undefined || isSame(whole, part)
  if (idOf(part) !== undefined) return idOf(part) === idOf(whole)
  if (isSameWord(whole, part)) return true
  return Object.entries(part).every(([name, value]) => name === positionField || holds(isPlain(whole) ? whole[name] : undefined, value))
}

/** Copies the ids that new entries got when they were stored to the draft that was sent, and to the objects it was cloned from. */
export function copyNewIds(sent: unknown, now: unknown) {
  if (Array.isArray(sent) && Array.isArray(now)) {
    const [inSent, inNow] = [matcherFor(sent), matcherFor(now)]
    const added = now.filter(entry => isPlain(entry) && inSent(entry) === undefined)
    for (const entry of sent.filter(isPlain)) {
      const at = inNow(entry) ? -1 : added.findIndex(other => holds(other, entry))
      const [own] = at < 0 ? [inNow(entry)] : added.splice(at, 1)
      if (at >= 0) for (const record of [entry, originalOf(entry)]) Object.assign(record ?? {}, { id: own.id })
      copyNewIds(entry, own)
    }
  } else if (isPlain(sent) && isPlain(now)) {
    for (const name of Object.keys(sent)) copyNewIds(sent[name], now[name])
  }
}

/** Title of an entry, for messages to the user. */
function titleOf(entry: unknown): string {
  if (!isPlain(entry)) return ''
  const { firstName, surname, versionName, code, entry: point } = entry
  const own = [nameOf(entry), versionName, point, code].find(isKey) ?? [firstName, surname].filter(isKey).join(' ')
  return String(own || subjects.map(subject => titleOf(entry[subject])).find(Boolean) || '')
}

const withoutPosition = (entry: unknown) => (isPlain(entry) ? { ...entry, [positionField]: undefined } : entry)

/** Flags that only one entry of a list may have set. */
const uniqueFlags = ['preferred', 'defaultVersion']

/** If both sides have set a unique flag on different entries, the user's choice wins. */
function withUniqueFlags(joined: unknown[], draft: unknown[], tell: () => void) {
  const records = joined.filter(isPlain)
  for (const mark of uniqueFlags) {
    const isMarked = (entry: unknown) => isPlain(entry) && entry[mark] === true
    const own = draft.find(isMarked)
    const chosen = records.find(entry => entry === own || (keyOf(entry) !== undefined && keyOf(entry) === keyOf(own)))
    if (!chosen || records.filter(isMarked).length === 1) continue
    tell()
    for (const entry of records)
      if (isMarked(entry) || entry === chosen) joined[joined.indexOf(entry)] = { ...entry, [mark]: entry === chosen }
  }
  return joined
}

function mergeLists(base: unknown[], draft: unknown[], current: unknown[], at: Place, tell: Tell) {
  const known = [...base, ...current]
  // Plain values are matched by index, as long as the length is unchanged.
  if (known.every(isValue) && base.length === draft.length && base.length === current.length)
    return base.map((value, place) => merge(value, draft[place], current[place], at, tell))
  if (known.some(entry => keyOf(entry) === undefined)) {
    tell({ ...at, theirs: current })
    return draft
  }

  const [inBase, inDraft, inCurrent] = [matcherFor(base), matcherFor(draft), matcherFor(current)]
  const within = (entry: unknown) => ({ entry: titleOf(entry), ...at })
  const left = current.flatMap(entry => {
    const [before, own] = [inBase(entry), inDraft(entry)]
    if (own === undefined) return before === undefined ? [entry] : []
    // Without an entry in `base`, both sides have added the same one.
    return [merge(before ?? {}, own, entry, within(entry), tell)]
  })
  const added = draft.flatMap(entry => {
    if (inCurrent(entry) !== undefined) return []
    const before = inBase(entry)
    // An earlier save, whose response was lost, may have stored it already.
    if (before === undefined) return current.some(other => inBase(other) === undefined && holds(other, entry)) ? [] : [entry]
    if (isEquivalent(withoutPosition(before), withoutPosition(entry))) return []
    if (isOnlyNamed(entry)) return [entry]
    // Others have removed an entry that the user has changed: a conflict, and without its id it is stored as a new one.
    tell({ ...within(before), theirs: undefined })
    return [isPlain(entry) && 'id' in entry ? { ...entry, id: undefined } : entry]
  })
  return withUniqueFlags([...left, ...added], draft, () => tell({ ...at, theirs: current }))
}

function merge(base: unknown, draft: unknown, current: unknown, at: Place, tell: Tell): unknown {
  if (isSame(base, draft) || isSame(draft, current)) return current
  if (isSame(base, current)) return draft
  const [before, own, now] = [base, draft, current].map(idOf)
  if (own !== undefined && own === now && own !== before) return current
  if (before !== undefined && before === now && own !== before) return draft
  // Merge by field only if all three are the same record. `base` may lack the id that a nested record gets when first saved.
  if (isPlain(base) && isPlain(draft) && isPlain(current) && own === before && [undefined, now].includes(before) && base.id !== null) {
    const isEntry = at.entry !== undefined
    const joined = Object.keys({ ...current, ...draft }).map(
      name =>
        [
          name,
          merge(
            base[name],
            draft[name],
            current[name],
            isEntry ? at : { fields: [...at.fields, name] },
            isEntry && name === positionField ? () => {} : tell,
          ),
        ] as const,
    )
    // Remove deleted fields instead of keeping them as undefined.
    return Object.fromEntries(joined.filter(([, value]) => value !== undefined))
  }
  if (Array.isArray(base) && Array.isArray(draft) && Array.isArray(current)) return mergeLists(base, draft, current, at, tell)
  tell({ ...at, theirs: current })
  return draft
}

/**
 * Merges the user's changes (from `base` to `draft`) into the `current` record, without losing entries of either side.
 * On a conflict, the user's value wins.
 */
export const withOwnChanges = <Value extends object>(base: Value, draft: Value, current: Value, tell: Tell = () => {}) =>
  merge(base, draft, current, { fields: [] }, tell) as Value
