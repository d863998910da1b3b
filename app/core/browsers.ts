import { ignored } from './log'

// Polyfills: functions that the oldest supported browsers lack.

export function withResolvers<Value>() {
  let resolve!: (value: Value) => void
  let reject!: (reason: unknown) => void
  const promise = new Promise<Value>((...settle) => ([resolve, reject] = settle))
  return { promise, resolve, reject }
}

export function groupBy<Row, Key>(rows: Iterable<Row>, keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}

/** Whether a key belongs to an input method: its Enter accepts a word. Safari ends the composition before that key and tells it by its code only. */
export const isComposing = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229

/** Undefined if the text isn't a valid URL. */
export function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch (error) {
    return ignored(error)
  }
}
