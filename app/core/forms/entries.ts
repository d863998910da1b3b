import { holds, isSame, partOf } from './compare'
import { idOf, isOfDraft, isPlain } from './draft'
import { keyOf, withKeyOf } from './keyOf'
import { isMeasured, type Key, type ListKind, position } from './lists'

/** One list: as it was read, as it was sent since, as it stands in the draft, and as it is stored now. */
export interface ListVersions {
  read: unknown[]
  sent: readonly { record: unknown[]; from: unknown[] }[]
  own: unknown[]
  now: unknown[]
}

const isKey = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')

/** What an entry holds itself, without what the list decides for all of them. */
export const contentOf = (entry: unknown, { flag, isChosen }: ListKind) =>
  isPlain(entry)
    ? Object.fromEntries(Object.entries(entry).filter(([name]) => name !== position && name !== flag && (isChosen || name !== 'id')))
    : entry

/**
 * Tells the entries of a list apart: gives a key that each one has in all versions, or undefined if the list is one value.
 * Objects made here keep their `keyOf`; what is stored comes as new objects, which have to be found by what they hold.
 */
export function keysFor(kind: ListKind, { read, sent, own, now }: ListVersions) {
  const codeOf = (entry: unknown) => {
    const code = !isPlain(entry) ? entry : kind.by ? kind.by.split('.').reduce<unknown>(partOf, entry) : idOf(entry)
    return isKey(code) ? (kind.by && typeof code === 'string' ? code.trim().toLowerCase() : code) : undefined
  }
  const here = [read, ...sent.flatMap(({ record, from }) => [from, record]), own]
  const objects = new Set(here.flat().filter(isPlain).map(keyOf))
  const present = new Set([...read, ...now].map(codeOf))
  /** By the `keyOf` of entries that have a code in some version: new ones get their id when they are stored. */
  const codes = new Map<number, Key>()
  for (const entry of kind.isTyped ? [] : [...here.flat(), ...now].filter(isPlain)) {
    const code = codeOf(entry)
    // What others have deleted is a new entry here, and gets another id.
    if (code !== undefined && present.has(code)) codes.set(keyOf(entry), code)
  }

  /** Entries that are in the stored list, by their `keyOf`. */
  const found = new Set(now.filter(isPlain).map(keyOf))

  /** How much of an entry's data a stored one holds, from 0 to 1. */
  function share(stored: unknown, entry: unknown) {
    const data = Object.entries(contentOf(entry, kind) as object).filter(([, value]) => !isSame(value, undefined))
    return data.filter(([name, value]) => holds(partOf(stored, name), value)).length / data.length
  }

  /** Finds the entries whose text can be typed over. They get the `keyOf` that they have here, for later merges. */
  function findTyped() {
    const free = now.filter(entry => isPlain(entry) && !objects.has(keyOf(entry))) as object[]
    function find(entry: unknown, isIt: (stored: object) => boolean) {
      const stored = isPlain(entry) && !found.has(keyOf(entry)) && free.find(isIt)
      if (!stored) return
      free.splice(free.indexOf(stored), 1)
      found.add(keyOf(withKeyOf(entry, stored)))
    }
    const isWhole = (entry: unknown) => (stored: object) => isSame(contentOf(stored, kind), contentOf(entry, kind))
    const hasText = (entry: unknown) => (stored: object) => codeOf(stored) === codeOf(entry)
    const common = (list: unknown[]) => list.filter(entry => free.some(isWhole(entry))).length
    // What is stored comes from the version with most of its entries. Two of them may have the same text.
    const versions = [read, ...sent.map(({ record }) => record), own].sort((one, other) => common(other) - common(one))
    for (const isIt of [isWhole, hasText]) for (const entry of versions.flat()) find(entry, isIt(entry))
    // Others may have typed over a text too.
    for (const entry of read) find(entry, stored => share(stored, entry) > 0.5)
  }

  /** Measured values have their places, whoever has entered them. The server may give them ids only when it stores them. */
  function findMeasured() {
    if (!now.every(isPlain) || !here.every(list => list.length === now.length && list.every(isMeasured))) return
    for (const list of here)
      list.forEach((entry, index) => {
        const code = codeOf(now[index])
        if (isPlain(entry) && code !== undefined) codes.set(keyOf(entry), code)
      })
  }

  /** Finds new entries whose response was lost among those that nobody here has read. */
  function findNew() {
    const known = new Set(here.flat().map(codeOf))
    const free = now.filter(entry => isPlain(entry) && codeOf(entry) !== undefined && !known.has(codeOf(entry)))
    // Others may have changed them since.
    for (const isWhole of [true, false])
      for (const { record } of sent)
        for (const entry of record) {
          if (!isPlain(entry) || found.has(keyOf(entry)) || (codeOf(entry) ?? codes.get(keyOf(entry))) !== undefined) continue
          const stored = free.find(other => share(other, entry) > (isWhole ? 0.99 : 0.5))
          if (!stored) continue
          free.splice(free.indexOf(stored), 1)
          codes.set(keyOf(entry), codeOf(stored)!)
        }
  }

  if (kind.isTyped) findTyped()
  else {
    findMeasured()
    findNew()
  }

  const key = (entry: unknown): Key | undefined => {
    if (!isPlain(entry)) return codeOf(entry)
    return (kind.isTyped ? undefined : codeOf(entry)) ?? codes.get(keyOf(entry)) ?? `object ${keyOf(entry)}`
  }
  // What the server answers are other objects each time.
  const isKnown = (entry: unknown) => kind.isTyped || codeOf(entry) !== undefined || (isPlain(entry) && isOfDraft(entry))
  const tellsApart = (list: unknown[]) => new Set(list.map(key)).size === list.length
  return now.every(isKnown) && [...here, now].every(tellsApart) ? (key as (entry: unknown) => Key) : undefined
}

/** Adds missing keys to an order, each before the one that follows it in its own list. */
export function weave(order: Key[], keys: Iterable<Key>) {
  const others = [...keys]
  others.forEach((key, index) => {
    if (order.includes(key)) return
    const next = others.slice(index).find(other => order.includes(other))
    order.splice(next === undefined ? order.length : order.indexOf(next), 0, key)
  })
}
