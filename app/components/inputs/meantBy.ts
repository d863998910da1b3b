interface Records<Row> {
  /** The records found for the text. */
  found: readonly Row[]
  chosen: readonly Row[]
  nameOf: (row: Row) => string
  /** What tells different records apart. */
  valueOf: (row: Row) => unknown
  isDisabled: (row: Row) => boolean
}

/**
 * The record that a typed text means: the one with this whole name, unless several have it. Else the first one, if the user
 * `takesFirst`. One that is chosen already may be meant even if it can't be chosen again.
 */
export function meantBy<Row>(
  text: string,
  { found, chosen, nameOf, valueOf, isDisabled }: Records<Row>,
  takesFirst: boolean,
): Row | undefined {
  const values = new Set(chosen.map(valueOf))
  const isFree = (row: Row) => values.has(valueOf(row)) || !isDisabled(row)
  const named = [...found, ...chosen].filter(row => nameOf(row).toLowerCase() === text.toLowerCase())
  if (new Set(named.map(valueOf)).size === 1) return named.find(isFree)
  return takesFirst ? [...named, ...found].find(isFree) : undefined
}
