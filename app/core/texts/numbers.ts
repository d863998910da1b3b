import { readDecimal } from '../readDecimal'
import { getCurrent } from './translationsService'

/** Making one takes longer than writing the number. */
const formats: Partial<Record<string, Intl.NumberFormat>> = {}

function formatOf(decimals: number, useGrouping: 'always' | false = 'always') {
  const { id } = getCurrent()
  // Without a minus a rounded 0 looks like what it is.
  return formats[`${id} ${decimals} ${useGrouping}`] ??= new Intl.NumberFormat(id, { maximumFractionDigits: decimals, useGrouping, signDisplay: 'negative' })
}

/** The one way in which numbers are shown: in the user's language, with at most so many decimals. */
export const writeNumber = (value: number, decimals = 6): string =>
  // Small whole numbers look alike in all languages, and the first of a start would wait for the browser's tables.
  Number.isInteger(value) && Math.abs(value) < 1000 ? String(value) : formatOf(decimals).format(value)

/** A number that is a code or the number of a page: its digits stay together. */
export const writePlain = (value: number): string => formatOf(20, false).format(value)

/** What a user typed: the language's sign for thousands groups where three digits follow it, as in a number that the program wrote. */
export function readNumber(typed: string): number | null {
  const thousands = writeNumber(1000)[1]!
  const [first, ...groups] = typed.trim().split(thousands)
  const isGrouped = /^[+-]?[1-9]\d*$/.test(first!) && groups.every((group, at) => (at < groups.length - 1 ? /^\d{3}$/ : /^\d{3}([.,]\d*)?$/).test(group))
  return readDecimal(isGrouped ? first + groups.join('') : typed)
}
