import { expect, it, vi } from 'vitest'
import { allRows } from './allRows'

it.each<[what: string, stored: number[], most: number, requests: number]>([
  ['in one part', [1, 2], 100, 1],
  ['in parts smaller than asked for', [1, 2, 3, 4, 5], 2, 3],
  ['that is empty', [], 100, 1],
])('reads a list %s', async (_, stored, most, requests) => {
  const ask = vi.fn(({ pag, lim }: { pag: number; lim: number }) => {
    const size = Math.min(lim, most)
    const first = (pag - 1) * size
    const results = stored.slice(first, first + size)
    const numPages = Math.ceil(stored.length / size)
    return Promise.resolve({ results, paginationInfo: { numResults: stored.length, numPages, firstResult: first + 1, lastResult: 0 } })
  })
  expect(await allRows(ask)).toEqual(stored)
  expect(ask).toHaveBeenCalledTimes(requests)
})
