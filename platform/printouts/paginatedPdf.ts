import { box, type Drawn, text, wrap } from './pdf.ts'

export const left = 20
export const right = 190
const middle = 110
const top = 25
const bottom = 275

interface Column<Row> {
  title: string
  x: number
  /** The width at which the text wraps; by default it reaches to the right margin. */
  width?: number
  of: (row: Row) => string
}

/** Lays out text and tables from top to bottom, with automatic page breaks. `start` is the height where the first page begins. */
export function paginatedPdf(start: number) {
  const pages: Drawn[][] = [[]]
  let y = start
  const draw = (...drawn: Drawn[]) => void pages.at(-1)!.push(...drawn)

  /** Starts a new page if less than this height is free. Returns whether it did. */
  function makeRoom(height: number) {
    if (y + height <= bottom) return false
    pages.push([])
    y = top
    return true
  }

  /** A label with its text below. Returns the height where it ends. */
  function block(x: number, label: string, content: string, width = middle - left - 6) {
    const lines = wrap(content || '-', 10, width)
    draw(text(x, y, 8, label, { grey: 0.45 }), ...lines.map((line, index) => text(x, y + 5 + index * 4.5, 10, line)))
    return y + lines.length * 4.5 + 7
  }

  return {
    pages,
    draw,

    /** One or two labelled texts beside each other. */
    pair: (...blocks: [label: string, content: string][]) => {
      y = Math.max(
        ...blocks.map(([label, content], index) =>
          block(index ? middle : left, label, content, blocks.length > 1 ? undefined : right - left),
        ),
      )
    },

    /** A table, whose header is repeated on every page. Without rows nothing is drawn. */
    table: <Row>(columns: readonly Column<Row>[], rows: readonly Row[]) => {
      function head() {
        draw(box(left, y - 5, right - left, 8, 0.92), ...columns.map(({ title, x }) => text(x, y, 9, title, { bold: true })))
        y += 9
      }
      if (!rows.length) return
      y += 4
      makeRoom(22)
      head()
      for (const row of rows) {
        const cells = columns.map(({ x, width = right - x, of }) => ({ x, lines: wrap(of(row), 9, width) }))
        const height = Math.max(...cells.map(({ lines }) => lines.length)) * 4.5 + 2.5
        if (makeRoom(height)) head()
        draw(
          ...cells.flatMap(({ x, lines }) => lines.map((line, index) => text(x, y + index * 4.5, 9, line))),
          box(left, y + height - 4.5, right - left, 0.15, 0.75),
        )
        y += height
      }
    },

    /** A line for each signature. */
    signatures: (label: string, people: readonly string[]) => {
      makeRoom(28)
      people.forEach((who, index) => {
        const x = left + index * 59
        draw(text(x, y + 10, 8, `${label} ${who}`, { grey: 0.45 }), box(x, y + 25, 52, 0.2, 0.3))
      })
    },
  }
}
