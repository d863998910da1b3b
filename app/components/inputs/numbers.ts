export interface Limits {
  min?: number | null
  max?: number | null
}

/**
 * Removes letters and signs from a typed or pasted integer. A decimal sign stays, so that the number is invalid: without it, 1.5
 * would become 15. An empty text becomes 0 without `allowEmpty`.
 */
export const integerFieldParser = (typed: string, allowEmpty = false) =>
  typed.replace(/[^0-9.,]/g, '').replace(/^0+(?=[0-9])/, '') || (allowEmpty ? '' : '0')

export const isWithin = (value: number, { min, max }: Limits) => value >= (min ?? -Infinity) && value <= (max ?? Infinity)

/** Whether a number has at most this many decimals. */
export const hasAtMost = (value: number, decimals = 20) => Number(value.toFixed(decimals)) === value

/** Next value for the buttons of a number input, without floating-point errors. */
export function step(value: number, by: number, { min, max }: Limits): number {
  const next = Number((value + by).toFixed(5))
  return Math.min(Math.max(next, min ?? -Infinity), max ?? Infinity)
}
