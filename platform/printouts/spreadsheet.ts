import { read, utils, write } from '@e965/xlsx'

/** A number with the format in which it is shown. */
interface Formatted { t: 'n', v: number, z: string }
type Cell = string | number | Formatted | null

/** A moment by the clock of a place, with which a spreadsheet program can reckon. */
export function momentCells(timeZone: string) {
  // Like the text of a date, but for its place.
  const clock = new Intl.DateTimeFormat('sv-SE', { dateStyle: 'short', timeStyle: 'medium', timeZone })
  return (time: number): Formatted => ({ t: 'n', v: Date.parse(`${clock.format(time).replace(' ', 'T')}Z`) / 86_400_000 + 25_569, z: 'yyyy-mm-dd hh:mm:ss' })
}

/** With the number of rows that a file may have below its head. */
export const formats = {
  XLSX: { bookType: 'xlsx', type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', mostRows: 500_000 },
  XLS: { bookType: 'biff8', type: 'application/vnd.ms-excel', mostRows: 65_535 },
  CSV: { bookType: 'csv', type: 'text/csv', mostRows: 500_000 },
} as const
export type SheetFormat = keyof typeof formats
export const isSheetFormat = (text: string): text is SheetFormat => text in formats

/** A spreadsheet program runs what begins like this, even in quotation marks; an apostrophe before it keeps it a text. */
const formula = /^[=+\-@\t\r]/
const asText = (cell: Cell) => typeof cell === 'string' && formula.test(cell) ? `'${cell}` : cell
const withoutMark = (text: string) => text.startsWith(`'`) && formula.test(text.slice(1)) ? text.slice(1) : text

/** A file that spreadsheet programs open; in CSV a semicolon parts the fields. */
export function spreadsheet(name: string, format: SheetFormat, rows: Cell[][]) {
  const { bookType, type } = formats[format]
  const sheet = utils.aoa_to_sheet(format === 'CSV' ? rows.map(row => row.map(asText)) : rows, { dense: true })
  const widthOf = (cell: Cell = null) => typeof cell === 'object' ? cell?.z.length ?? 0 : String(cell).length
  // The first rows tell how wide a column is.
  sheet['!cols'] = rows[0]?.map((_, column) => ({ wch: Math.min(50, Math.max(...rows.slice(0, 1000).map(row => widthOf(row[column]))) + 2) }))
  const data = bookType === 'csv'
    // The mark at the start tells the letters.
    ? Buffer.from(`\uFEFF${utils.sheet_to_csv(sheet, { FS: ';', forceQuotes: true })}`)
    : write(utils.book_new(sheet, name), { type: 'buffer', bookType, compression: true }) as Buffer
  return { name: `${name}.${format.toLowerCase()}`, type, data }
}

const isZip = (data: Buffer) => data.subarray(0, 4).toString('latin1') === 'PK\x03\x04'
const isXls = (data: Buffer) => data.subarray(0, 4).toString('hex') === 'd0cf11e0'

/** Older programs write CSV in the letters of Windows. */
function textOf(data: Buffer) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(data)
  }
  catch {
    return new TextDecoder('windows-1252').decode(data)
  }
}

function sheetIn(data: Buffer, sheetRows: number) {
  try {
    const options = { sheetRows, cellNF: true, cellHTML: false, cellFormula: false }
    if (isZip(data) || isXls(data)) {
      const { SheetNames: [first], Sheets } = read(data, { type: 'buffer', ...options })
      return { sheet: first === undefined ? undefined : Sheets[first], isCsv: false }
    }
    const text = textOf(data)
    if (!text.trim() || text.includes('\0')) return undefined
    const { SheetNames: [first], Sheets } = read(text, { type: 'string', raw: true, FS: ';', ...options })
    return { sheet: Sheets[first!], isCsv: true }
  }
  catch {
    return undefined
  }
}

const mostColumns = 40

/** The texts of the first sheet, row by row as they are numbered there, at most so many; nothing when the file is no spreadsheet. */
export function readSpreadsheet(data: Buffer, mostRows: number): string[][] | undefined {
  const found = sheetIn(data, mostRows)
  if (!found?.sheet?.['!ref']) return undefined
  const { sheet, isCsv } = found
  const { e: end } = utils.decode_range(sheet['!ref']!)

  const textAt = (r: number, c: number) => {
    const cell = sheet[utils.encode_cell({ r, c })] as { v?: string | number | boolean, w?: string, z?: string } | undefined
    // What is shown of a long code would be 8.01E+12, and of a computed number its rounding error.
    if (typeof cell?.v === 'number' && (cell.z ?? 'General') === 'General') return String(Number(cell.v.toPrecision(15)))
    const text = (cell?.w ?? String(cell?.v ?? '')).trim()
    return isCsv ? withoutMark(text) : text
  }
  return Array.from({ length: end.r + 1 }, (_, row) => Array.from({ length: Math.min(end.c + 1, mostColumns) }, (_, column) => textAt(row, column)))
}
