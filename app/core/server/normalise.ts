import { isRecord } from '../storage'

/** Members that the server may omit or send as null: lists and nullable ones. */
type Omittable<Answer> = {
  [Name in keyof Answer]-?: undefined extends Answer[Name]
    ? never
    : null extends Answer[Name]
      ? Name
      : Answer[Name] extends readonly unknown[]
        ? Name
        : never
}[keyof Answer]

type PartOf<Value> = NonNullable<Value> extends readonly (infer Entry)[] ? Entry : NonNullable<Value>
type Parts<Answer> = { [Name in keyof Answer]?: (part: PartOf<Answer[Name]>) => unknown }

/** Fills in missing members of a response, in place, so that it matches its type. */
export type Normalise<Answer> = <Received extends Answer>(answer: Received) => Received

/**
 * Creates a normaliser, which services apply to every record they receive, so that views needn't handle missing members.
 * `absent` holds the default values of members that may be missing, `parts` the normalisers of nested records and lists.
 */
export function normaliser<Answer extends object>(
  absent: Pick<Answer, Omittable<Answer>> & Partial<Answer>,
  parts: Parts<Answer> = {},
): Normalise<Answer> {
  const defaults = Object.entries(absent)
  const nested = Object.entries(parts as Record<string, (part: never) => unknown>)
  return answer => {
    const record = answer as Record<string, unknown>
    for (const [name, value] of defaults) record[name] ??= structuredClone(value)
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
