import { isPlain } from './draft'
import { keyOf } from './keyOf'
import { holds, idOf, isSame, positionField, uniqueFlags } from './merge'

/** Fields with the record that an entry without an id is about. */
const subjects = ['user', 'role', 'item', 'line', 'product', 'property']

export type Key = string | number
type KeyFor = (entry: unknown) => Key

const isKey = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')
const codeOf = (record: unknown) => idOf(record) ?? (isPlain(record) ? record.code : undefined)

/** Finds out what tells the entries of a list apart; `stored` are the versions in which they have got their ids. */
export function keyForEntries(stored: unknown[][], edited: unknown[][]): KeyFor | undefined {
  const tellsApart = (lists: unknown[][], key: (entry: unknown) => unknown) =>
    lists.every(list => list.every(entry => isKey(key(entry))) && new Set(list.map(key)).size === list.length)

  const all = [...stored, ...edited]
  if (tellsApart(all, entry => entry)) return entry => entry as Key
  if (all.flat().every(isPlain) && tellsApart(stored, idOf)) return entry => (idOf(entry) as Key) ?? `new ${keyOf(entry as object)}`
  const subject = subjects.find(name => tellsApart(all, entry => isPlain(entry) && codeOf(entry[name])))
  return subject ? entry => codeOf((entry as Record<string, unknown>)[subject]) as Key : undefined
}

/** Title of an entry, for messages to the user. */
export function titleOf(entry: unknown): string {
  if (!isPlain(entry)) return ''
  const { name, description, versionName, address, entry: point, code, firstName, surname } = entry
  const own = [name, description, versionName, address, point, code].find(isKey) ?? [firstName, surname].filter(isKey).join(' ')
  return String(own || subjects.map(subject => titleOf(entry[subject])).find(Boolean) || '')
}

/** The filled fields that belong to an entry itself, and not to its place in the list. */
export const contentOf = (entry: unknown) =>
  isPlain(entry)
    ? Object.entries(entry).filter(([name, value]) => ![positionField, ...uniqueFlags].includes(name) && !isSame(value, undefined))
    : []

/** Finds new entries, which have no id yet, among those that were stored since. */
export function findStored(keyFor: KeyFor) {
  /** Their keys, with those that they were stored under. */
  const storedKeys = new Map<Key, Key>()
  const isOpen = (entry: unknown) => isPlain(entry) && keyFor(entry) === `new ${keyOf(entry)}` && !storedKeys.has(keyFor(entry))
  const isFree = (entry: unknown) => ![...storedKeys.values()].includes(keyFor(entry))

  return {
    key: (entry: unknown) => storedKeys.get(keyFor(entry)) ?? keyFor(entry),
    /** By all their data. */
    match: (entries: unknown[], candidates: unknown[]) => {
      for (const entry of entries.filter(isOpen)) {
        const found = candidates.find(other => isFree(other) && holds(other, entry))
        if (found !== undefined) storedKeys.set(keyFor(entry), keyFor(found))
      }
    },
    /** Those left of which a candidate has at least half of the data: others may have changed it after it was stored. */
    similar: (entries: unknown[], candidates: unknown[]) => {
      const free = candidates.filter(isFree)
      const isLike = (stored: unknown, content: [string, unknown][]) =>
        isPlain(stored) && 2 * content.filter(([name, value]) => holds(stored[name], value)).length >= content.length
      return entries.filter(isOpen).flatMap(entry => {
        const like = free.find(other => isLike(other, contentOf(entry)))
        return like === undefined ? [] : [{ entry, take: () => storedKeys.set(keyFor(entry), keyFor(like)) }]
      })
    },
  }
}
