/** Reads the fields of a query or a JSON body by their expected type; a missing field, or one of another type, counts as absent. */
export interface Fields {
  has(key: string): boolean
  /** Empty when absent. */
  text(key: string): string
  number(key: string): number | null
  flag(key: string): boolean | null
  /** The value as it was sent, of any type. */
  whole(key: string): unknown
  /** The value as it was sent, even an empty text; null when it is neither a string, a number nor a boolean. */
  raw(key: string): string | number | boolean | null
  /** One value or several, as strings; empty ones are left out. */
  texts(key: string): string[]
  isRecord(key: string): boolean
  record(key: string): Fields
  records(key: string): Fields[]
  /** The records of a body that is a JSON array. */
  rows(): Fields[]
  /** The whole query or body, as it was sent. */
  all(): unknown
}

const isObject = (value: unknown) => value !== null && typeof value === 'object'

export function fieldsOf(source: unknown): Fields {
  const values = new Map(isObject(source) ? Object.entries(source) : [])
  const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value) && value !== ''
  const listAt = (key: string) => [values.get(key) ?? []].flat() as unknown[]
  const textAt = (key: string) => (isPlain(values.get(key)) ? String(values.get(key)) : '')

  return {
    has: key => values.has(key),
    whole: key => values.get(key),
    text: textAt,
    number: key => (textAt(key) === '' || Number.isNaN(Number(textAt(key))) ? null : Number(textAt(key))),
    raw: key => (['string', 'number', 'boolean'].includes(typeof values.get(key)) ? (values.get(key) as string) : null),
    flag: key => (textAt(key) === 'true' ? true : textAt(key) === 'false' ? false : null),
    texts: key => listAt(key).filter(isPlain).map(String),
    isRecord: key => isObject(values.get(key)),
    record: key => fieldsOf(values.get(key)),
    records: key => listAt(key).map(fieldsOf),
    all: () => source,
    rows: () => (Array.isArray(source) ? source.map(fieldsOf) : []),
  }
}
