import { expect, test } from 'vitest'
import { meantBy } from './meantBy'

const word = (id: number, name: string, isDisabled = false) => ({ id, name, isDisabled })
const [airLeak, leak, otherLeak, lockedLeak] = [word(1, 'Air leak'), word(2, 'Leak'), word(3, 'LEAK'), word(2, 'Leak', true)]
type Word = typeof leak

test.each<[name: string, text: string, found: Word[], chosen: Word[], typed: Word | undefined, entered: Word | undefined]>([
  ['the whole name, before others that contain it', 'leak', [airLeak, leak], [], leak, leak],
  ['with Enter, the first one found', 'lea', [airLeak, leak], [], undefined, airLeak],
  ['nothing, if nothing was found', 'leak', [], [], undefined, undefined],
  ['with Enter, the first of several with this name', 'leak', [airLeak, leak, otherLeak], [], undefined, leak],
  ['one record that is found twice', 'leak', [leak, leak], [], leak, leak],
  ['the one that is chosen already, even if it is disabled', 'leak', [airLeak, lockedLeak], [leak], lockedLeak, lockedLeak],
  ['the one that is chosen already, even if it is new to the server', 'leak', [airLeak], [leak], leak, leak],
  ['nothing, if the record with this name is disabled', 'leak', [airLeak, lockedLeak], [], undefined, undefined],
])('a typed text means %s', (_, text, found, chosen, typed, entered) => {
  const records = {
    found,
    chosen,
    nameOf: ({ name }: Word) => name,
    valueOf: ({ id }: Word) => id,
    isDisabled: (row: Word) => row.isDisabled,
  }
  expect(meantBy(text, records, false)).toBe(typed)
  expect(meantBy(text, records, true)).toBe(entered)
})
