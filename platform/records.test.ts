// @vitest-environment node
import { expect, it } from 'vitest'
import { createRecords } from './records.ts'

it('gives every kind identifiers of its own', () => {
  const kinds = Object.entries<Iterable<{ id: number }>>(createRecords()).flatMap(([kind, rows]) =>
    Array.from(rows, ({ id }) => ({ kind, id })),
  )
  const owners = new Map(kinds.map(({ kind, id }) => [id, kind]))
  expect(kinds.filter(({ kind, id }) => owners.get(id) !== kind)).toEqual([])
})
