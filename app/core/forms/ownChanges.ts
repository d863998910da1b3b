import { isRecord } from '../storage'
import { isEquivalent } from './isEquivalent'

type Key = string | number
const isKey = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')

/** Whatever an entry may be about, when it has no identifier of its own. */
const subjects = ['user', 'role', 'item', 'line', 'product', 'property']
const nameOf = ({ address, name, description }: Record<string, unknown>) => [address, name, description].find(isKey)

/** What tells an entry of a list from the others: its own identifier or number, that of its subject, or its name. */
function keyOf(entry: unknown): Key | undefined {
  if (!isRecord(entry)) return isKey(entry) ? entry : undefined
  const { id, number, component } = entry
  if (isRecord(component)) return nameOf(component)
  return [id, number].find(isKey) ?? subjects.map(subject => isRecord(entry[subject]) ? keyOf(entry[subject]) : undefined).find(isKey) ?? nameOf(entry)
}
/** Something plain, or the field for it. */
const isValue = (entry: unknown) => !isRecord(entry) || Object.keys(entry).every(name => name === 'value')
/** Renamed, it looks like another one. */
const isOnlyNamed = (entry: unknown) => isRecord(entry) && keyOf(entry) === nameOf(entry)

/** Whether the whole has all of a part that was stored with it, and so has got identifiers there. */
function holds(whole: unknown, part: unknown): boolean {
  if (Array.isArray(part)) return Array.isArray(whole) && whole.length === part.length && part.every((entry, index) => holds(whole[index], entry))
  if (isRecord(part)) return isRecord(whole) && Object.entries(part).every(([name, value]) => holds(whole[name], value))
  return part === null || part === undefined || isEquivalent(whole, part)
}

function mergeLists(base: unknown[], draft: unknown[], current: unknown[]) {
  const known = [...base, ...current]
  // Values have a place each, as long as there are as many.
  if (known.every(isValue) && base.length === draft.length && base.length === current.length) return base.map((value, place) => merge(value, draft[place], current[place]))
  if (known.some(entry => keyOf(entry) === undefined)) return draft

  const find = (list: unknown[], entry: unknown) => list.find(other => keyOf(other) === keyOf(entry))
  const left = current.flatMap((entry) => {
    const [before, own] = [find(base, entry), find(draft, entry)]
    if (own === undefined) return before === undefined ? [entry] : []
    return [before === undefined ? own : merge(before, own, entry)]
  })
  const added = draft.filter((entry) => {
    if (find(current, entry) !== undefined) return false
    const before = find(base, entry)
    if (before !== undefined) return isOnlyNamed(entry) && !isEquivalent(before, entry)
    // It was stored before, when the answer got lost.
    return !current.some(other => find(base, other) === undefined && holds(other, entry))
  })
  return [...left, ...added]
}

function merge(base: unknown, draft: unknown, current: unknown): unknown {
  if (isEquivalent(base, draft)) return current
  if (isEquivalent(base, current)) return draft
  if (isRecord(base) && isRecord(draft) && isRecord(current)) {
    // Another one was chosen, of which nothing fits the former.
    if (draft.id !== base.id) return draft
    const joined = Object.keys({ ...current, ...draft }).map(name => [name, merge(base[name], draft[name], current[name])] as const)
    // What one of them has taken out is gone, not empty.
    return Object.fromEntries(joined.filter(([, value]) => value !== undefined))
  }
  return Array.isArray(base) && Array.isArray(draft) && Array.isArray(current) ? mergeLists(base, draft, current) : draft
}

/** A record as it stands now, with what somebody has changed in a copy of how it was before: neither loses an entry. */
export const withOwnChanges = <Value extends object>(base: Value, draft: Value, current: Value) => merge(base, draft, current) as Value
