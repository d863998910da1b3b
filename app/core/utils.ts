import { format } from 'quasar'
import { writeNumber } from './texts/numbers'

/** A whole number; the percent sign is the caller's. */
export function getPercentage(total?: number | null, part?: number | null): string {
  const share = 100 * (part ?? 0) / (total ?? 0)
  return (Number.isFinite(share) ? share : 0).toFixed(0)
}

/** `1h 2m 3s`; a limit keeps the first so many parts. Hours and minutes keep the blank behind them. */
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

/** The number with at most so many decimals, and no zeros at their end. */
export const limitDecimal = (value: number, places = 2): string => writeNumber(value, places >= 0 ? places : 2)

/** How large a file is: whole bytes, or two decimals of a larger unit. */
export const writeSize = (bytes: number): string => format.humanStorageSize(bytes, bytes < 1024 ? 0 : 2).replace('.', writeNumber(0.5)[1]!)
