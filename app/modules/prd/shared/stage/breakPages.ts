/** The rows of one page, the first of which has the number `first`; a page that no longer exists gives the last one. */
export function pageOf<Row>(rows: readonly Row[], wanted: number, size = 10) {
  const pages = Math.ceil(rows.length / size)
  const page = Math.max(1, Math.min(wanted, pages))
  const start = size * (page - 1)
  return { page, pages, first: start + 1, rows: rows.slice(start, start + size) }
}
