import { isPlain } from './draft'
import { withKeyOf } from './keyOf'
import { contentOf, findStored, type Key, keyForEntries, titleOf } from './listEntries'
import { idOf, isAlike, mergeValue, mergeWhole, type Place, positionField, uniqueFlags, type Versions } from './merge'

/*
 * Merges lists by entries. These are recognised by their id, or by the record that no other entry of the list names (`listEntries.ts`);
 * codes by themselves. Where that isn't possible, the whole list is one value.
 *
 * - New entries get their id when they are stored. If the response was lost, they are recognised by their content.
 * - An entry that others have deleted and the user has changed goes out as a new one, without its id.
 * - To delete an entry that others have changed is a conflict, but not for records that are only chosen, nor for people.
 * - The order belongs to the list, and so does a flag that only one entry may have. New entries of others go before own ones.
 */

/** Lists of records that are chosen here, but edited elsewhere. Their entries are compared by id alone. */
const chosenLists = ['categories', 'items', 'roles', 'salesAgents', 'skus', 'tags', 'users', 'vrkRoles']

type Entries = Map<Key, unknown>

const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : [])
const changed = (entry: Record<string, unknown>, name: string, value: unknown) =>
  entry[name] === value ? entry : withKeyOf(entry, { ...entry, [name]: value })
const hasSameContent = (one: unknown, other: unknown) =>
  isAlike(Object.fromEntries(contentOf(one)), Object.fromEntries(contentOf(other)), true)

/** Adds the missing keys to an order, each before the one that follows it in its own list. */
function weave(order: Key[], keys: Iterable<Key>) {
  const others = [...keys]
  others.forEach((key, index) => {
    if (order.includes(key)) return
    const next = others.slice(index).find(other => order.includes(other))
    order.splice(next === undefined ? order.length : order.indexOf(next), 0, key)
  })
}

export function mergeLists({ read, sent }: Versions, own: unknown, now: unknown, at: Place): unknown {
  const [before, draft, current] = [read, own, now].map(listOf) as [unknown[], unknown[], unknown[]]
  const tries = sent.map(({ record, from }) => ({ record: listOf(record), from: listOf(from) })).reverse()
  const keyFor = keyForEntries([before, current, ...tries.map(({ from }) => from)], [draft, ...tries.map(({ record }) => record)])
  if (!keyFor) return mergeWhole({ read, sent }, own, now, at)
  const isChosen = chosenLists.includes(at.name ?? '')
  const hasIds = !isChosen && current.concat(before).every(entry => idOf(entry) !== undefined)

  const { key, match, similar } = findStored(keyFor)
  for (const { record, from } of tries) {
    const known = new Set(from.map(keyFor))
    const added = current.filter(entry => !known.has(keyFor(entry)))
    match(record, added)
    const [read, kept] = [before, draft].map(list => new Set(list.map(keyFor))) as [Set<Key>, Set<Key>]
    // Ask before an entry is added again that others seem to have changed since it was stored.
    for (const { entry, take } of similar(
      record.filter(entry => kept.has(keyFor(entry))),
      added.filter(entry => !read.has(keyFor(entry))),
    )) {
      at.tell({ ...at, entry: at.entry ?? titleOf(entry) })
      if (at.givesWay) take()
    }
  }
  // A word that was typed is the stored one of the same name.
  if (isChosen) match(draft, current)

  const byKey = (list: unknown[]): Entries => new Map(list.map(entry => [key(entry), entry]))
  const [inRead, inOwn, inNow] = [before, draft, current].map(byKey) as [Entries, Entries, Entries]
  const versions = tries.map(({ record, from }) => ({ record: byKey(record), from: byKey(from) }))
  const isUnchanged = (one: unknown, other: unknown) => isChosen || !isPlain(one) || hasSameContent(one, other)

  /** What becomes of an entry; undefined if it is gone. */
  const mergeEntry = (id: Key): unknown => {
    const [was, mine, theirs] = [inRead.get(id), inOwn.get(id), inNow.get(id)]
    const place = { ...at, entry: at.entry ?? titleOf(was ?? mine ?? theirs) }
    if (mine !== undefined && theirs !== undefined) {
      if (isChosen || !isPlain(mine)) return theirs
      const parts = versions.map(({ record, from }) => ({ record: record.get(id) ?? {}, from: from.get(id) ?? {} }))
      return mergeValue({ read: was ?? {}, sent: parts }, mine, theirs, place)
    }
    if (mine === undefined) {
      const isTakenBack = versions.some(({ record, from }) => record.has(id) && !from.has(id))
      if (was === undefined) return isTakenBack ? undefined : theirs
      const isOwnVersion = versions.some(({ record }) => record.has(id) && isUnchanged(record.get(id), theirs))
      if (!hasIds || isUnchanged(was, theirs) || isOwnVersion) return undefined
      place.tell(place)
      return at.givesWay ? theirs : undefined
    }
    if (was === undefined) return mine
    const isDeletedByOwner = versions.some(({ record, from }) => from.has(id) && !record.has(id))
    if (!isDeletedByOwner) {
      if (isUnchanged(was, mine)) return undefined
      place.tell(place)
      if (at.givesWay) return undefined
    }
    return hasIds && isPlain(mine) ? changed(mine, 'id', undefined) : mine
  }

  const isOwn = (id: Key) => inRead.has(id) || versions.some(({ record }) => record.has(id))
  const shared = (entries: Entries) => [...entries.keys()].filter(id => isOwn(id) && inOwn.has(id) && inNow.has(id))
  const known = shared(inRead)
  for (const { record } of versions) weave(known, shared(record))
  const orders = { read: known, sent: versions.map(({ record, from }) => ({ record: shared(record), from: shared(from) })) }
  const order = isChosen ? shared(inNow) : [...(mergeWhole(orders, shared(inOwn), shared(inNow), at) as Key[])]
  weave(order, inNow.keys())
  weave(order, inOwn.keys())
  const merged: Entries = new Map(order.map(id => [id, mergeEntry(id)] as const).filter(([, entry]) => entry !== undefined))

  for (const flag of uniqueFlags) {
    const flagged = (entries: Entries) => [...entries].find(([, entry]) => isPlain(entry) && entry[flag] === true)?.[0]
    const tried = versions.map(({ record, from }) => ({ record: flagged(record), from: flagged(from) }))
    const chosen = mergeWhole({ read: flagged(inRead), sent: tried }, flagged(inOwn), flagged(inNow), at)
    for (const [id, entry] of merged)
      if (isPlain(entry) && (entry[flag] === true) !== (id === chosen)) merged.set(id, changed(entry, flag, id === chosen))
  }

  const isNumbered = current.every((entry, index) => isPlain(entry) && entry[positionField] === index + 1)
  return [...merged.values()].map((entry, index) =>
    isNumbered && isPlain(entry) && positionField in entry ? changed(entry, positionField, index + 1) : entry,
  )
}
