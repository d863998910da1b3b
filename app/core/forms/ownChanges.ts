import { isPlain } from './draft'
import { isEquivalent } from './isEquivalent'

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

/** What tells an entry of a list from the others: its own identifier or number, that of its subject, or its name. */
function keyOf(entry: unknown): Key | undefined {
  if (!isPlain(entry)) return isKey(entry) ? entry : undefined
  const { id, number, component } = entry
  if (isPlain(component)) return nameOf(component)
  return [id, number].find(isKey) ?? subjects.map(subject => isPlain(entry[subject]) ? keyOf(entry[subject]) : undefined).find(isKey) ?? nameOf(entry)
}
/** Something plain, or the field for it. */
const isValue = (entry: unknown) => !isPlain(entry) || Object.keys(entry).every(name => name === 'value')
/** Renamed, it looks like another one. */
const isOnlyNamed = (entry: unknown) => isPlain(entry) && keyOf(entry) === nameOf(entry)

/** Whether the whole has all of a part that was stored with it, and so has got identifiers there. */
export function holds(whole: unknown, part: unknown): boolean {
  if (Array.isArray(part)) return Array.isArray(whole) && whole.length === part.length && part.every((entry, index) => holds(whole[index], entry))
  if (isPlain(part)) return isPlain(whole) && Object.entries(part).every(([name, value]) => holds(whole[name], value))
  return part === null || part === undefined || isEquivalent(whole, part)
}

/** Whether it is a word that was typed, such as a tag, and somebody else has typed too and stored. */
const isStoredAs = (entry: unknown, other: unknown) => isPlain(entry) && entry.id === null && isPlain(other) && isKey(nameOf(entry)) && nameOf(entry) === nameOf(other)

/** What an entry is called on the screen. */
function titleOf(entry: unknown): string {
  if (!isPlain(entry)) return ''
  const { firstName, surname, versionName, code, entry: point } = entry
  const own = [nameOf(entry), versionName, point, code].find(isKey) ?? [firstName, surname].filter(isKey).join(' ')
  return String(own || subjects.map(subject => titleOf(entry[subject])).find(Boolean) || '')
}

/** An entry's number in its list also changes when another one comes or goes: that is nobody's doing. */
const placed = 'sequenceOrderNumber'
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

  const find = (list: unknown[], entry: unknown) => list.find(other => keyOf(other) === keyOf(entry))
  const within = (entry: unknown) => ({ entry: titleOf(entry), ...at })
  const left = current.flatMap((entry) => {
    const [before, own] = [find(base, entry), find(draft, entry)]
    if (own === undefined) return before === undefined ? [entry] : []
    // Both may have added the same.
    return [merge(before ?? {}, own, entry, within(entry), tell)]
  })
  const added = draft.flatMap((entry) => {
    if (find(current, entry) !== undefined) return []
    const before = find(base, entry)
    // It may have been stored before, when the answer got lost.
    if (before === undefined) return current.some(other => isStoredAs(entry, other) || (find(base, other) === undefined && holds(other, entry))) ? [] : [entry]
    if (isEquivalent(withoutPlace(before), withoutPlace(entry))) return []
    if (isOnlyNamed(entry)) return [entry]
    // Somebody has taken it out, and so it would have to be stored anew.
    tell({ ...within(before), theirs: undefined })
    return [isPlain(entry) && 'id' in entry ? { ...entry, id: undefined } : entry]
  })
  return withOneMark([...left, ...added], draft, () => tell({ ...at, theirs: current }))
}

const isSame = (one: unknown, other: unknown) => isEquivalent(one, other) || [one, other].every(value => value === undefined || value === null || value === '')

function merge(base: unknown, draft: unknown, current: unknown, at: Place, tell: Tell): unknown {
  if (isSame(base, draft)) return current
  if (isSame(base, current) || isSame(draft, current)) return draft
  const isChosen = isPlain(draft) && isKey(draft.id) && !(isPlain(base) && base.id === draft.id)
  // A list to choose from knows more of a record, or less, than those that refer to it.
  if (isChosen && isPlain(current) && draft.id === current.id) return draft
  // Where another one was chosen, nothing fits the former. Its first save has given it an identifier.
  if (isPlain(base) && isPlain(draft) && isPlain(current) && base.id === draft.id && (!isKey(base.id) || base.id === current.id)) {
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
