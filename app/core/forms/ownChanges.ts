import { isRecord } from '../storage'
import { isEquivalent } from './isEquivalent'

/** What tells an entry of a list from the others: its own identifier or number, its person's, or the name of its component. */
function keyOf(entry: unknown): string | undefined {
  if (!isRecord(entry)) return undefined
  const { id, number, user, component } = entry
  if (typeof id === 'number' || typeof id === 'string') return String(id)
  if (typeof number === 'number') return String(number)
  if (isRecord(component)) return String(component.description)
  return keyOf(user)
}
const isKeyed = (list: unknown[]) => list.every(entry => keyOf(entry) !== undefined)

function mergeLists(base: unknown[], draft: unknown[], current: unknown[]) {
  const find = (list: unknown[], entry: unknown) => list.find(other => keyOf(other) === keyOf(entry))
  const left = current.flatMap((entry) => {
    const [before, own] = [find(base, entry), find(draft, entry)]
    if (own === undefined) return before === undefined ? [entry] : []
    return [before === undefined ? own : merge(before, own, entry)]
  })
  return [...left, ...draft.filter(entry => find(base, entry) === undefined && find(current, entry) === undefined)]
}

function merge(base: unknown, draft: unknown, current: unknown): unknown {
  if (isEquivalent(base, draft)) return current
  if (isEquivalent(base, current)) return draft
  if (isRecord(base) && isRecord(draft) && isRecord(current)) {
    const joined = Object.keys({ ...current, ...draft }).map(name => [name, merge(base[name], draft[name], current[name])] as const)
    // What one of them has taken out is gone, not empty.
    return Object.fromEntries(joined.filter(([, value]) => value !== undefined))
  }
  if (Array.isArray(base) && Array.isArray(draft) && Array.isArray(current) && [base, current].every(isKeyed)) return mergeLists(base, draft, current)
  return draft
}

/** A record as it stands now, with what somebody has changed in a copy of how it was before: neither loses an entry. */
export const withOwnChanges = <Value extends object>(base: Value, draft: Value, current: Value) => merge(base, draft, current) as Value
