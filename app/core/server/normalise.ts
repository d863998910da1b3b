import { isRecord } from '../storage'

type Scalar = string | number | boolean

/**
 * Members for which a normaliser has to state a default value, as the server may omit any of them or send it as null: nullable
 * ones, texts, lists and records. Numbers, flags, ids and codes need none: without one nothing fails, and it is shown as "-".
 */
type Omittable<Answer> = {
  [Name in keyof Answer]-?: undefined extends Answer[Name]
    ? never
    : null extends Answer[Name]
      ? Name
      : string extends Answer[Name]
        ? Name
        : Answer[Name] extends Scalar
          ? never
          : Name
}[keyof Answer]

/** A default for a record needs only what views would fail without: its texts, lists and records. */
type Default<Value> = Value extends Scalar | null | undefined | readonly unknown[]
  ? Value
  : { [Name in keyof Value]?: Default<Value[Name]> }

type PartOf<Value> = NonNullable<Value> extends readonly (infer Entry)[] ? Entry : NonNullable<Value>
type Parts<Answer> = { [Name in keyof Answer]?: (part: PartOf<Answer[Name]>) => unknown }

/** Fills in missing members of a response, in place, so that it matches its type. */
export type Normalise<Answer> = <Received extends Answer>(answer: Received) => Received

function fill(record: Record<string, unknown>, defaults: object) {
  for (const [name, value] of Object.entries(defaults) as [string, unknown][]) {
    const present = (record[name] ??= structuredClone(value))
    if (isRecord(value) && isRecord(present)) fill(present, value)
  }
}

/**
 * Creates a normaliser, which services apply to every record they receive, so that views needn't handle missing members.
 * `absent` holds the default values of members that may be missing, also of those in a record, `parts` the normalisers of
 * nested records and lists.
 */
export function normaliser<Answer extends object>(
  absent: { [Name in Omittable<Answer>]: Default<Answer[Name]> } & { [Name in keyof Answer]?: Default<Answer[Name]> },
  parts: Parts<Answer> = {},
): Normalise<Answer> {
  const nested = Object.entries(parts as Record<string, (part: never) => unknown>)
  return answer => {
    const record = answer as Record<string, unknown>
    fill(record, absent)
    for (const [name, normalise] of nested) {
      for (const part of [record[name]].flat()) if (isRecord(part)) normalise(part as never)
    }
    return answer
  }
}

/** Applies a normaliser to each row of a list response. */
export const eachRow =
  <Row>(normalise: Normalise<Row>) =>
  <List extends { results: Row[] }>(list: List) => {
    list.results.forEach(row => normalise(row))
    return list
  }
