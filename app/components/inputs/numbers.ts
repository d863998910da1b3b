export interface Limits {
  min?: number | null
  max?: number | null
}

/** Removes everything but digits from typed or pasted text. An empty text counts as 0 without `allowEmpty`. */
export function integerFieldParser(typed: string, allowEmpty = false): { text: string; value: number | null } {
  const digits = typed.replace(/[^0-9]/g, '').replace(/^0+(?=[0-9])/, '')
  const text = digits || (allowEmpty ? '' : '0')
  return { text, value: text ? Number(text) : null }
}

export const isWithin = (value: number, { min, max }: Limits) => value >= (min ?? -Infinity) && value <= (max ?? Infinity)

/** Whether a number has at most this many decimals. */
export const hasAtMost = (value: number, decimals = 20) => Number(value.toFixed(decimals)) === value

/** Next value for the buttons of a number input, without floating-point errors. */
export function step(value: number, by: number, { min, max }: Limits): number {
  const next = Number((value + by).toFixed(5))
  return Math.min(Math.max(next, min ?? -Infinity), max ?? Infinity)
}
