import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'

/** Pages through a complete list, newest entries first. Asking for the same page twice reloads the list. */
export function newestFirst<Row>(rows: readonly Row[], bringAgain: () => Promise<readonly Row[]>) {
  let newest = Promise.resolve(rows)
  let shown: number | undefined
  return async ({ pag, lim }: Required<PageQuery>): Promise<PageResult<Row>> => {
    if (pag === shown) newest = bringAgain()
    shown = pag
    const all = await newest
    const skipped = lim * (pag - 1)
    const end = Math.max(0, all.length - skipped)
    const results = all.slice(Math.max(0, end - lim), end).reverse()
    return {
      results,
      paginationInfo: {
        numResults: all.length,
        numPages: Math.ceil(all.length / lim),
        firstResult: skipped + 1,
        lastResult: skipped + results.length,
      },
    }
  }
}
