const second = 1000
const units = [
  ['d ', 24 * 60 * 60 * second],
  ['h ', 60 * 60 * second],
  ['m ', 60 * second],
  ['s', second],
] as const

/** A duration as days, hours, minutes and seconds, of which at most so many parts are written; nothing between times that are none. */
export function durationTime(start: number, end = Date.now(), mostParts = Infinity): string {
  if (!Number.isFinite(start) || !Number.isFinite(end)) return ''
  let rest = Math.max(0, end - start)
  const parts: string[] = []
  for (const [unit, size] of units) {
    const count = Math.floor(rest / size)
    rest -= count * size
    if (count && parts.length < (mostParts || Infinity)) parts.push(count + unit)
  }
  return parts.join('') || '0s'
}

/** A number with at most so many decimals, two where the count is none. */
export const limitDecimal = (value: number, decimals = 2) => String(Number(value.toFixed(decimals >= 0 ? decimals : 2)))

/** How much of a total is reached, in percent. */
export const getPercentage = (total: number, current: number) => Math.round((100 / total) * current) || 0
