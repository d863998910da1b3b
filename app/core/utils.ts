import { format } from 'quasar'
import { writeNumber } from './texts/numbers'

/** Percentage as a whole number, without the percent sign. */
export function getPercentage(total?: number | null, part?: number | null): string {
  const share = (100 * (part ?? 0)) / (total ?? 0)
  return (Number.isFinite(share) ? share : 0).toFixed(0)
}

/** Formats milliseconds as `1h 2m 3s`, with at most `limit` parts. Hours and minutes are followed by a space even at the end. */
export function fromMsToString(duration: number, limit = 0): string {
  const seconds = Math.floor(duration / 1000)
  const parts: [number, string][] = [
    [Math.floor(seconds / 3600), 'h '],
    [Math.floor(seconds / 60) % 60, 'm '],
    [seconds % 60, 's'],
  ]
  const written = parts.filter(([count]) => count > 0).map(part => part.join(''))
  return written.slice(0, limit || undefined).join('') || '0s'
}

/** Formats a number with at most `places` decimals and no trailing zeros. */
export const limitDecimal = (value: number, places = 2): string => writeNumber(value, places >= 0 ? places : 2)

/** Formats a file size: whole bytes, or a larger unit with two decimals. */
export const writeSize = (bytes: number): string => format.humanStorageSize(bytes, bytes < 1024 ? 0 : 2).replace('.', writeNumber(0.5)[1]!)
