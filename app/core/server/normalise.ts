import { isRecord } from '../storage'

/** What a server may leave out of a record that has none of it, or send as null: lists, and whatever may be null. */
type Omittable<Answer> = { [Name in keyof Answer]-?:
  undefined extends Answer[Name] ? never : null extends Answer[Name] ? Name : Answer[Name] extends readonly unknown[] ? Name : never
}[keyof Answer]

type PartOf<Value> = NonNullable<Value> extends readonly (infer Entry)[] ? Entry : NonNullable<Value>
type Parts<Answer> = { [Name in keyof Answer]?: (part: PartOf<Answer[Name]>) => unknown }

/** Makes an answer of the server what its type says, in place. */
export type Normalise<Answer> = <Received extends Answer>(answer: Received) => Received

/**
 * Where a record comes from the server, its service passes it through one of these, so that views never see what is left out.
 * `absent` holds the value of each member that may be missing, `parts` how the records and lists within it are normalised.
 */
export const normaliser = <Answer extends object>(
  absent: Pick<Answer, Omittable<Answer>> & Partial<Answer>, parts: Parts<Answer> = {},
): Normalise<Answer> => (answer) => {
  const record = answer as Record<string, unknown>
  for (const [name, value] of Object.entries(absent)) record[name] ??= structuredClone(value)
  for (const [name, normalise] of Object.entries(parts as Record<string, (part: never) => unknown>)) {
    for (const part of [record[name]].flat()) if (isRecord(part)) normalise(part as never)
  }
  return answer
}

/** The same for each row of a list. */
export const eachRow = <Row>(normalise: Normalise<Row>) => <List extends { results: Row[] }>(list: List) => {
  list.results.forEach(row => normalise(row))
  return list
}

/** For an answer that does nothing but wrap a list: without the list, nothing is left of it. */
export const withDefault = (wrapper: Record<string, unknown>) => <Wrapper extends object>(answer?: Wrapper) =>
  normaliser<object>(wrapper)(answer ?? {}) as Wrapper
