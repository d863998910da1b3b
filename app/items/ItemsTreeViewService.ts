/*
 * Remembers which items are expanded in each tree, across restarts. The stored data is read once,
 * at the first access, and then lives in `known`; each change alters that object and writes it
 * back whole. Lookups therefore never read the storage again.
 */
import type { GroupVrkId, ItemId } from '@/core/ids'
import { isRecord, readStored, writeStored } from '@/core/storage'

const storageKey = 'items-tree-view'

/** Expanded items by tree. */
type OpenBranches = Record<string, Record<string, boolean>>

/**
 * Checks two levels only, not the values of the nodes; `contains` compares with `true`, so any
 * other stored value counts as closed.
 */
const isOpenBranches = (value: unknown): value is OpenBranches => isRecord(value) && Object.values(value).every(isRecord)

let known: OpenBranches | undefined
const branches = () => (known ??= readStored(localStorage, storageKey, isOpenBranches) ?? {})
const save = () => writeStored(localStorage, storageKey, branches())

/** Key of a tree; without a customer, that of the user's own group. */
const treeOf = (customerId: GroupVrkId | null | undefined) => (customerId ? `cid${customerId}` : 'own')
const nodeOf = (itemId: ItemId) => `id${itemId}`

export function addItem(customerId: GroupVrkId | null | undefined, itemId: ItemId) {
  ;(branches()[treeOf(customerId)] ??= {})[nodeOf(itemId)] = true
  save()
}

export function removeItem(customerId: GroupVrkId | null | undefined, itemId: ItemId) {
  // An unknown tree is skipped, and an emptied one stays as `{}`.
  delete branches()[treeOf(customerId)]?.[nodeOf(itemId)]
  save()
}

export const contains = (customerId: GroupVrkId | null | undefined, itemId: ItemId) =>
  branches()[treeOf(customerId)]?.[nodeOf(itemId)] === true
