/** Splits the rows into pages. `first` is the number of the page's first row; a page beyond the end returns the last one. */
export function pageOf<Row>(rows: readonly Row[], wanted: number, size = 10) {
  const pages = Math.ceil(rows.length / size)
  const page = Math.max(1, Math.min(wanted, pages))
  const start = size * (page - 1)
  return { page, pages, first: start + 1, rows: rows.slice(start, start + size) }
}
