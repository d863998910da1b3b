export interface Limits {
  min?: number | null
  max?: number | null
}

/** Keeps the digits of what was typed or pasted; a field that can't be empty reads 0 instead. */
export function integerFieldParser(typed: string, allowEmpty = false): { text: string; value: number | null } {
  const digits = typed.replace(/[^0-9]/g, '').replace(/^0+(?=[0-9])/, '')
  const text = digits || (allowEmpty ? '' : '0')
  return { text, value: text ? Number(text) : null }
}

export const isWithin = (value: number, { min, max }: Limits) => value >= (min ?? -Infinity) && value <= (max ?? Infinity)

/** Whether the number has no more decimals than that. */
export const hasAtMost = (value: number, decimals = 20) => Number(value.toFixed(decimals)) === value

/** The next value of a stepping button; decimals don't show the rounding errors of their sum. */
export function step(value: number, by: number, { min, max }: Limits): number {
  const next = Number((value + by).toFixed(5))
  return Math.min(Math.max(next, min ?? -Infinity), max ?? Infinity)
}
