import type { PageResult } from '../../app/core/records.ts'
import type { Fields } from './fields.ts'
import { refuseAsMissing } from './refusal.ts'

export interface Row {
  id: number
}

/** An in-memory table of records. To change a record, change the object that it returns. */
export interface Collection<R extends Row> extends Iterable<R> {
  find: (id: unknown) => R | undefined
  /** Ends the request with 404 when there is no such record. */
  get: (id: unknown) => R
  where: (test: (row: R) => boolean) => R[]
  first: (test: (row: R) => boolean) => R | undefined
  /** Fields that the record lacks get their default values from `presets`. */
  add: (row: Partial<R>) => R
  remove: (row: R) => void
}

/** Each kind of record has ids in a range of its own, starting at `firstId`, so that an id of the wrong kind finds nothing. */
export function collection<R extends Row>(firstId: number, presets: (id: number) => Omit<R, 'id'>, rows: readonly Partial<R>[] = []) {
  const byId = new Map<string, R>()
  let nextId = firstId

  const self: Collection<R> = {
    [Symbol.iterator]: () => byId.values(),
    find: id => byId.get(String(id)),
    get: id => self.find(id) ?? refuseAsMissing(),
    where: test => [...byId.values()].filter(test),
    first: test => [...byId.values()].find(test),
    add(row) {
      const id = row.id ?? nextId
      nextId = Math.max(nextId, id + 1)
      const stored = { ...presets(id), ...row, id } as R
      byId.set(String(id), stored)
      return stored
    },
    remove: row => void byId.delete(String(row.id)),
  }
  rows.forEach(self.add)
  return self
}

export interface ListRules<R> {
  /** The texts that the query key `search` looks in. */
  search?: (row: R) => (string | null | undefined)[]
  /** For each query key, the value that it is compared with, or a list of values of which one must match. */
  filters?: Record<string, (row: R) => unknown>
  /** Further query keys that match a substring, as `search` does. */
  parts?: Record<string, (row: R) => (string | null | undefined)[]>
  sort?: (row: R) => string
}

const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase()
const { compare } = new Intl.Collator('it', { numeric: true })

/** Filters, sorts and paginates. A repeated query key means "one of these"; without `pag` (page) and `lim` (page size) all rows are returned. */
export function pageOf<R, View>(rows: Iterable<R>, query: Fields, rules: ListRules<R>, view: (row: R) => View): PageResult<View> {
  const parts = Object.entries({ ...rules.parts, ...(rules.search && { search: rules.search }) })
    .map(([key, textsOf]) => ({ textsOf, wanted: plain(query.text(key).trim()) }))
    .filter(({ wanted }) => wanted)
  const filters = Object.entries(rules.filters ?? {})
    .map(([key, valueOf]) => ({ valueOf, accepted: new Set(query.texts(key)) }))
    .filter(({ accepted }) => accepted.size > 0)

  const found = [...rows].filter(
    row =>
      filters.every(({ valueOf, accepted }) => [valueOf(row)].flat().some(value => accepted.has(String(value))))
      && parts.every(({ textsOf, wanted }) => textsOf(row).some(text => text && plain(text).includes(wanted))),
  )

  if (rules.sort) {
    const keys = new Map(found.map(row => [row, rules.sort!(row)]))
    found.sort((one, other) => compare(keys.get(one)!, keys.get(other)!))
  }

  const atLeastOne = (key: string, preset: number) => Math.max(1, Math.trunc(query.number(key) ?? preset))
  const limit = atLeastOne('lim', found.length)
  const start = (atLeastOne('pag', 1) - 1) * limit
  const shown = found.slice(start, start + limit)
  return {
    results: shown.map(view),
    paginationInfo: {
      numResults: found.length,
      numPages: Math.ceil(found.length / limit),
      firstResult: shown.length && start + 1,
      lastResult: shown.length && start + shown.length,
    },
  }
}
