const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Deep equality of plain data; an undefined field equals a missing one. */
export function isEquivalent(first: unknown, second: unknown): boolean {
  if (first === second || Object.is(first, second)) return true
  if (!isObject(first) || !isObject(second)) return false
  if (first instanceof Date && second instanceof Date) return isEquivalent(first.getTime(), second.getTime())
  if (first instanceof Date || second instanceof Date) return false
  if (Array.isArray(first) !== Array.isArray(second)) return false
  if (Array.isArray(first) && first.length !== second.length) return false
  return Object.keys({ ...first, ...second }).every(key => isEquivalent(first[key], second[key]))
}
