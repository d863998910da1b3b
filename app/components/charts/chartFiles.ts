/*
 * Turns the table of a chart into a download, as XLSX or as CSV. Both formats use the same head
 * and rows, but only CSV passes through saveFile, which also takes blobs from elsewhere; the
 * spreadsheet library saves its own file.
 */
import type { ChartTable } from './chart'

export function saveFile(name: string, content: Blob) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(content)
  link.download = name
  link.click()
  // The download may still read the blob after the click returns, so its URL stays valid for a
  // minute before the memory is released.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

export async function saveXlsx({ fileName, head, rows }: ChartTable) {
  const { default: writeXlsxFile } = await import('write-excel-file/browser')
  const heading = head.map(value => ({ value, fontWeight: 'bold' }) as const)
  const columns = head.map((name, column) => ({
    width: rows.reduce((width, row) => Math.max(width, String(row[column] ?? '').length), name.length) + 2,
  }))
  await writeXlsxFile([heading, ...rows], { columns, stickyRowsCount: 1 }).toFile(`${fileName}.xlsx`)
}

/** Security: prevents that spreadsheet programs execute texts as formulas. */
const inert = (text: string) => (/^[=+\-@\t\r]/.test(text) ? `'${text}` : text)

/**
 * Only strings are quoted and made inert, so the number -3 stays a number; null becomes an empty
 * field.
 */
const cell = (value: string | number | null) => (typeof value === 'string' ? `"${inert(value).replaceAll('"', '""')}"` : `${value ?? ''}`)

export const toCsv = ({ head, rows }: ChartTable) => [head, ...rows].map(row => row.map(cell).join(',')).join('\r\n')

/** With a BOM, so that Excel detects UTF-8. */
export const saveCsv = (table: ChartTable) =>
  saveFile(`${table.fileName}.csv`, new Blob(['\uFEFF', toCsv(table)], { type: 'text/csv;charset=utf-8' }))
