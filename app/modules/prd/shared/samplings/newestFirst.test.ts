/*
 * Checks paging through a list that is stored oldest first, and when it is loaded again.
 */
import { expect, it, vi } from 'vitest'
import { newestFirst } from './newestFirst'

const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)
const page = (pag: number) => ({ pag, lim: 10, search: '' })

it('shows the newest entries first, ten per page', async () => {
  const ask = newestFirst(numbers(25), vi.fn())
  expect(await ask(page(1))).toEqual({
    results: numbers(25).slice(15).reverse(),
    paginationInfo: { numResults: 25, numPages: 3, firstResult: 1, lastResult: 10 },
  })
  // Page 3 skips the 20 newest of 25 entries, which leaves 5 down to 1.
  expect(await ask(page(3))).toMatchObject({ results: [5, 4, 3, 2, 1], paginationInfo: { firstResult: 21, lastResult: 25 } })
  expect((await ask(page(4))).results).toEqual([])
})

it('reloads the list for the same page, but not for another one', async () => {
  const bringAgain = vi.fn(() => Promise.resolve(numbers(5)))
  const ask = newestFirst(numbers(11), bringAgain)
  await ask(page(1))
  await ask(page(2))
  expect(bringAgain).not.toHaveBeenCalled()
  // The repeated page 2 loads the shorter list, whose 5 entries all fit on page 1.
  expect((await ask(page(2))).results).toEqual([])
  // Page 1 differs from the page asked for last, so it reuses the reloaded list.
  expect((await ask(page(1))).results).toEqual([5, 4, 3, 2, 1])
  expect(bringAgain).toHaveBeenCalledTimes(1)
})
