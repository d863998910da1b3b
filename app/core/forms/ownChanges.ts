import { isPlain, originalOf } from './draft'
import { isEquivalent } from './isEquivalent'

/*
 * Several people may change one record at the same time. These rules join what each of them has written, field by field:
 *
 * - What the user hasn't changed stays as it is stored now. Where others have changed the same, he is told, and his own counts.
 * - A text is compared without the blanks around it, and an empty one, like an empty list, is as good as none.
 * - A record that is chosen in a field, such as an item, is compared by its identifier alone: lists to choose from know more of it,
 *   or less, than what is stored. A word that was just typed has `id: null` and is the same as the stored one of that name.
 * - Entries of a list are told apart by their own `id`, `vrkId` or `number`; else by the record that they are about (`subjects`);
 *   else by their address, name or description. Plain values are told apart by their place, as long as there are as many.
 * - An entry that was just added has no `id` yet. It is stored already when a new one in the list holds all that it was sent with.
 * - Where entries can't be told apart, the user's whole list counts, and he is told.
 *
 * A new kind of list needs nothing if its entries have an identifier or a name. If only another record tells them apart, add the
 * field of that record to `subjects`; if only one of them may have a field ticked, add that field to `marks`.
 */

/** A field, within those that hold it, and in a list what the entry is called. */
interface Place { fields: string[], entry?: string }
/** Where both have changed the same, and what the others have made of it. */
export interface Clash extends Place { theirs: unknown }
type Tell = (clash: Clash) => void
/** Puts a draft of a record, whose base is how it was before, on top of how it stands now. */
export type Join<Value> = (base: Value, draft: Value, current: Value, tell?: Tell) => Value

type Key = string | number
const isKey = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')

/** Whatever an entry may be about, when it has no identifier of its own. */
const subjects = ['user', 'role', 'item', 'line', 'product', 'property']
const nameOf = ({ address, name, description }: Record<string, unknown>) => [address, name, description].find(isKey)
const idOf = (value: unknown) => isPlain(value) ? [value.id, value.vrkId].find(isKey) : undefined

/** What tells an entry of a list from the others. */
function keyOf(entry: unknown): Key | undefined {
  if (!isPlain(entry)) return isKey(entry) ? entry : undefined
  const { number, component } = entry
  if (isPlain(component)) return nameOf(component)
  return [idOf(entry), number].find(isKey)
    ?? subjects.map(subject => isPlain(entry[subject]) ? keyOf(entry[subject]) : undefined).find(isKey) ?? nameOf(entry)
}

/** A word that was just typed, such as a tag. */
const isTyped = (entry: unknown) => isPlain(entry) && entry.id === null && isKey(nameOf(entry))
/** Whether one of two was just typed, and the other one is stored for it. */
const isSameWord = (one: unknown, other: unknown) =>
  isTyped(one) !== isTyped(other) && isPlain(one) && isPlain(other) && nameOf(one) === nameOf(other)

/** Makes the way to find what is the same as an entry of another list. */
function finderIn(list: unknown[]) {
  const known = new Map(list.map(entry => [keyOf(entry), entry]))
  known.delete(undefined)
  const typed = list.filter(isTyped)
  return (entry: unknown) => known.get(keyOf(entry)) ?? (isTyped(entry) ? list : typed).find(other => isSameWord(entry, other))
}

/** Dates are stored as numbers, texts without the blanks around them, and what is empty not at all. */
function asStored(value: unknown) {
  const plain = value instanceof Date ? value.getTime() : typeof value === 'string' ? value.trim() : value
  return plain === '' || plain === null || (Array.isArray(plain) && !plain.length) ? undefined : plain
}
const isSame = (one: unknown, other: unknown) => isEquivalent(asStored(one), asStored(other)) || isSameWord(one, other)

/** Something plain, or the field for it. */
const isValue = (entry: unknown) => !isPlain(entry) || Object.keys(entry).every(name => name === 'value')
/** Renamed, it looks like another one. */
const isOnlyNamed = (entry: unknown) => isPlain(entry) && keyOf(entry) === nameOf(entry)

/** An entry's number in its list also changes when another one comes or goes: that is nobody's doing. */
const placed = 'sequenceOrderNumber'

/** Whether a stored record has all that a new one was sent with. */
export function holds(whole: unknown, part: unknown): boolean {
  if (Array.isArray(part)) {
    // Empty values at the end may be left out.
    return Array.isArray(whole) && whole.length <= part.length
      && part.every((entry, place) => (isValue(entry) ? [whole[place]] : whole).some(other => holds(other, entry)))
  }
  if (!isPlain(part)) return asStored(part) === undefined || isSame(whole, part)
  if (idOf(part) !== undefined) return idOf(part) === idOf(whole)
  if (isSameWord(whole, part)) return true
  return Object.entries(part).every(([name, value]) => name === placed || holds(isPlain(whole) ? whole[name] : undefined, value))
}

/** Entries that were new in a copy that was sent have identifiers once they are stored: gives them to it, and to what it was copied from. */
export function takeIdentifiers(sent: unknown, now: unknown) {
  if (Array.isArray(sent) && Array.isArray(now)) {
    const [inSent, inNow] = [finderIn(sent), finderIn(now)]
    const added = now.filter(entry => isPlain(entry) && inSent(entry) === undefined)
    for (const entry of sent.filter(isPlain)) {
      const at = inNow(entry) ? -1 : added.findIndex(other => holds(other, entry))
      const [own] = at < 0 ? [inNow(entry)] : added.splice(at, 1)
      if (at >= 0) for (const record of [entry, originalOf(entry)]) Object.assign(record ?? {}, { id: own.id })
      takeIdentifiers(entry, own)
    }
  }
  else if (isPlain(sent) && isPlain(now)) {
    for (const name of Object.keys(sent)) takeIdentifiers(sent[name], now[name])
  }
}

/** What an entry is called on the screen. */
function titleOf(entry: unknown): string {
  if (!isPlain(entry)) return ''
  const { firstName, surname, versionName, code, entry: point } = entry
  const own = [nameOf(entry), versionName, point, code].find(isKey) ?? [firstName, surname].filter(isKey).join(' ')
  return String(own || subjects.map(subject => titleOf(entry[subject])).find(Boolean) || '')
}

const withoutPlace = (entry: unknown) => isPlain(entry) ? { ...entry, [placed]: undefined } : entry

/** Of a list, only one entry may have these ticked. */
const marks = ['preferred', 'defaultVersion']

/** Where each has marked another entry, one's own choice counts. */
function withOneMark(joined: unknown[], draft: unknown[], tell: () => void) {
  const records = joined.filter(isPlain)
  for (const mark of marks) {
    const isMarked = (entry: unknown) => isPlain(entry) && entry[mark] === true
    const own = draft.find(isMarked)
    const chosen = records.find(entry => entry === own || (keyOf(entry) !== undefined && keyOf(entry) === keyOf(own)))
    if (!chosen || records.filter(isMarked).length === 1) continue
    tell()
    for (const entry of records) if (isMarked(entry) || entry === chosen) joined[joined.indexOf(entry)] = { ...entry, [mark]: entry === chosen }
  }
  return joined
}

function mergeLists(base: unknown[], draft: unknown[], current: unknown[], at: Place, tell: Tell) {
  const known = [...base, ...current]
  // Values have a place each, as long as there are as many.
  if (known.every(isValue) && base.length === draft.length && base.length === current.length) return base.map((value, place) => merge(value, draft[place], current[place], at, tell))
  if (known.some(entry => keyOf(entry) === undefined)) {
    tell({ ...at, theirs: current })
    return draft
  }

  const [inBase, inDraft, inCurrent] = [finderIn(base), finderIn(draft), finderIn(current)]
  const within = (entry: unknown) => ({ entry: titleOf(entry), ...at })
  const left = current.flatMap((entry) => {
    const [before, own] = [inBase(entry), inDraft(entry)]
    if (own === undefined) return before === undefined ? [entry] : []
    // Both may have added the same.
    return [merge(before ?? {}, own, entry, within(entry), tell)]
  })
  const added = draft.flatMap((entry) => {
    if (inCurrent(entry) !== undefined) return []
    const before = inBase(entry)
    // It may have been stored before, when the answer got lost.
    if (before === undefined) return current.some(other => inBase(other) === undefined && holds(other, entry)) ? [] : [entry]
    if (isEquivalent(withoutPlace(before), withoutPlace(entry))) return []
    if (isOnlyNamed(entry)) return [entry]
    // Somebody has taken it out, and so it would have to be stored anew.
    tell({ ...within(before), theirs: undefined })
    return [isPlain(entry) && 'id' in entry ? { ...entry, id: undefined } : entry]
  })
  return withOneMark([...left, ...added], draft, () => tell({ ...at, theirs: current }))
}

function merge(base: unknown, draft: unknown, current: unknown, at: Place, tell: Tell): unknown {
  if (isSame(base, draft) || isSame(draft, current)) return current
  if (isSame(base, current)) return draft
  const [before, own, now] = [base, draft, current].map(idOf)
  if (own !== undefined && own === now && own !== before) return current
  if (before !== undefined && before === now && own !== before) return draft
  // Where another one was chosen, nothing fits the former. The first save of a part gives it an identifier.
  if (isPlain(base) && isPlain(draft) && isPlain(current) && own === before && [undefined, now].includes(before) && base.id !== null) {
    const isEntry = at.entry !== undefined
    const joined = Object.keys({ ...current, ...draft }).map(name =>
      [name, merge(base[name], draft[name], current[name], isEntry ? at : { fields: [...at.fields, name] }, isEntry && name === placed ? () => {} : tell)] as const)
    // What one of them has taken out is gone, not empty.
    return Object.fromEntries(joined.filter(([, value]) => value !== undefined))
  }
  if (Array.isArray(base) && Array.isArray(draft) && Array.isArray(current)) return mergeLists(base, draft, current, at, tell)
  tell({ ...at, theirs: current })
  return draft
}

/**
 * A record as it stands now, with what somebody has changed in a copy of how it was before: neither loses an entry.
 * Where both have changed the same, one's own counts.
 */
export const withOwnChanges = <Value extends object>(base: Value, draft: Value, current: Value, tell: Tell = () => {}) =>
  merge(base, draft, current, { fields: [] }, tell) as Value
