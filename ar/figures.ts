const second = 1000
const units = [
  ['d ', 24 * 60 * 60 * second],
  ['h ', 60 * 60 * second],
  ['m ', 60 * second],
  ['s', second],
] as const

/** Formats a duration as days, hours, minutes and seconds, with at most `mostParts` of these; empty for invalid times. */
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

/** Rounds a number to at most `decimals` decimals (2 if that is negative). */
export const limitDecimal = (value: number, decimals = 2) => String(Number(value.toFixed(decimals >= 0 ? decimals : 2)))

export const getPercentage = (total: number, current: number) => Math.round((100 / total) * current) || 0
