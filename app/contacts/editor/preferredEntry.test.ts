/*
 * Checks which entry is preferred after each change, with lists written as marks: `P--` is three
 * entries, the first preferred.
 */
import { expect, it } from 'vitest'
import { addEntry, removeEntry, setPreferred } from './preferredEntry'

/**
 * The entry type isn't exported, so it is taken from the parameter.
 */
type Entries = Parameters<typeof addEntry>[0]

/** Creates entries from a text with one letter each: P for a preferred one. */
const listOf = (marks: string): Entries => [...marks].map(mark => ({ preferred: mark === 'P' }))
const marksOf = (entries: Entries) => entries.map(entry => (entry.preferred ? 'P' : '-')).join('')

it.each<[string, string, (entries: Entries) => void, string]>([
  ['the first entry', '', addEntry, 'P'],
  ['another entry', 'P', addEntry, 'P-'],
  ['the preferred one of three gone', 'P--', entries => removeEntry(entries, 0), '--'],
  ['one of two gone', '--', entries => removeEntry(entries, 1), 'P'],
  ['the last one gone', 'P', entries => removeEntry(entries, 0), ''],
  ['another one chosen', 'P--', entries => setPreferred(entries, 2), '--P'],
  ['the preferred one chosen again', '-P', entries => setPreferred(entries, 1), '-P'],
])('the preferred entry with %s', (_case, before, change, after) => {
  const entries = listOf(before)
  // The functions change the list in place and return nothing that is needed here.
  change(entries)
  expect(marksOf(entries)).toBe(after)
})
