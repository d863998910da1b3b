import { readDecimal } from '../readDecimal'
import { getCurrent } from './translationsService'

/** Cache, since creating an `Intl.NumberFormat` is slow. */
const formats: Partial<Record<string, Intl.NumberFormat>> = {}

function formatOf(decimals: number, useGrouping: 'always' | false = 'always') {
  const { id } = getCurrent()
  // `signDisplay: 'negative'` avoids `-0` for small negative numbers.
  return formats[`${id} ${decimals} ${useGrouping}`] ??= new Intl.NumberFormat(id, { maximumFractionDigits: decimals, useGrouping, signDisplay: 'negative' })
}

/** Formats a number in the current language, with at most `decimals` decimals. Use it for all numbers shown. One that a record lacks is shown as "-". */
export function writeNumber(value: number, decimals = 6): string {
  // Small integers are the same in all languages, and creating the first `Intl.NumberFormat` delays start-up.
  if (Number.isInteger(value) && Math.abs(value) < 1000) return String(value)
  return Number.isFinite(value) ? formatOf(decimals).format(value) : '-'
}

/** Formats a number without thousands separators, such as a code or page number. */
export const writePlain = (value: number, decimals = 20): string => formatOf(decimals, false).format(value)

/** Parses user input. The thousands separator of the language only counts as such before groups of three digits, else as a decimal separator. */
export function readNumber(typed: string): number | null {
  const thousands = writeNumber(1000)[1]!
  const [first, ...groups] = typed.trim().split(thousands)
  const isGrouped = /^[+-]?[1-9]\d*$/.test(first!) && groups.every((group, at) => (at < groups.length - 1 ? /^\d{3}$/ : /^\d{3}([.,]\d*)?$/).test(group))
  return readDecimal(isGrouped ? first + groups.join('') : typed)
}
