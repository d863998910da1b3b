import type { WholeList } from '../records'

const pageSize = 100

/**
 * Reads a list to its end, page by page. For searches that must not miss a record: a server may send only a part of a list that
 * is asked for without a page.
 */
export async function allRows<Row>(ask: (page: { pag: number; lim: number }) => Promise<WholeList<Row>>): Promise<Row[]> {
  const rows: Row[] = []
  for (let pag = 1; ; pag++) {
    const { results, paginationInfo } = await ask({ pag, lim: pageSize })
    rows.push(...results)
    if (!results.length || pag >= (paginationInfo?.numPages ?? 1)) return rows
  }
}
