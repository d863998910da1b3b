import { read, utils, write } from '@e965/xlsx'

/** A number cell with its number format. */
interface Formatted {
  t: 'n'
  v: number
  z: string
}
type Cell = string | number | Formatted | null

/** Converts timestamps to date cells (Excel serial dates) in a time zone. */
export function momentCells(timeZone: string) {
  // The Swedish format is close to ISO 8601: 2025-05-05 09:00:00.
  const clock = new Intl.DateTimeFormat('sv-SE', { dateStyle: 'short', timeStyle: 'medium', timeZone })
  return (time: number): Formatted => ({
    t: 'n',
    v: Date.parse(`${clock.format(time).replace(' ', 'T')}Z`) / 86_400_000 + 25_569,
    z: 'yyyy-mm-dd hh:mm:ss',
  })
}

/** The file formats; `mostRows` is the maximum number of rows below the header. */
export const formats = {
  XLSX: { bookType: 'xlsx', type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', mostRows: 500_000 },
  XLS: { bookType: 'biff8', type: 'application/vnd.ms-excel', mostRows: 65_535 },
  CSV: { bookType: 'csv', type: 'text/csv', mostRows: 500_000 },
} as const
export type SheetFormat = keyof typeof formats
export const isSheetFormat = (text: string): text is SheetFormat => text in formats

/** Against CSV injection: a cell that begins like this would run as a formula, even in quotation marks. An apostrophe before it makes it text. */
const formula = /^[=+\-@\t\r]/
const asText = (cell: Cell) => (typeof cell === 'string' && formula.test(cell) ? `'${cell}` : cell)
const withoutMark = (text: string) => (text.startsWith(`'`) && formula.test(text.slice(1)) ? text.slice(1) : text)

/** Creates an Excel or CSV file. The delimiter in CSV is a semicolon. */
export function spreadsheet(name: string, format: SheetFormat, rows: Cell[][]) {
  const { bookType, type } = formats[format]
  const sheet = utils.aoa_to_sheet(format === 'CSV' ? rows.map(row => row.map(asText)) : rows, { dense: true })
  const widthOf = (cell: Cell = null) => (typeof cell === 'object' ? (cell?.z.length ?? 0) : String(cell).length)
  // Column widths are computed from the first 1000 rows.
  sheet['!cols'] = rows[0]?.map((_, column) => ({
    wch: Math.min(50, Math.max(...rows.slice(0, 1000).map(row => widthOf(row[column]))) + 2),
  }))
  const data =
    bookType === 'csv'
      ? // The BOM makes Excel read UTF-8.
        Buffer.from(`\uFEFF${utils.sheet_to_csv(sheet, { FS: ';', forceQuotes: true })}`)
      : (write(utils.book_new(sheet, name), { type: 'buffer', bookType, compression: true }) as Buffer)
  return { name: `${name}.${format.toLowerCase()}`, type, data }
}

const isZip = (data: Buffer) => data.subarray(0, 4).toString('latin1') === 'PK\x03\x04'
const isXls = (data: Buffer) => data.subarray(0, 4).toString('hex') === 'd0cf11e0'

/** Decodes a CSV file as UTF-8, or as Windows-1252, in which older programs write. */
function textOf(data: Buffer) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(data)
  } catch {
    return new TextDecoder('windows-1252').decode(data)
  }
}

function sheetIn(data: Buffer, sheetRows: number) {
  try {
    const options = { sheetRows, cellNF: true, cellHTML: false, cellFormula: false }
    if (isZip(data) || isXls(data)) {
      const {
        SheetNames: [first],
        Sheets,
      } = read(data, { type: 'buffer', ...options })
      return { sheet: first === undefined ? undefined : Sheets[first], isCsv: false }
    }
    const text = textOf(data)
    if (!text.trim() || text.includes('\0')) return undefined
    const {
      SheetNames: [first],
      Sheets,
    } = read(text, { type: 'string', raw: true, FS: ';', ...options })
    return { sheet: Sheets[first!], isCsv: true }
  } catch {
    return undefined
  }
}

const mostColumns = 40

/** Reads the first sheet of an Excel or CSV file as rows of texts, at most `mostRows`. Undefined when the file is no spreadsheet. */
export function readSpreadsheet(data: Buffer, mostRows: number): string[][] | undefined {
  const found = sheetIn(data, mostRows)
  if (!found?.sheet?.['!ref']) return undefined
  const { sheet, isCsv } = found
  const { e: end } = utils.decode_range(sheet['!ref']!)

  const textAt = (r: number, c: number) => {
    const cell = sheet[utils.encode_cell({ r, c })] as { v?: string | number | boolean; w?: string; z?: string } | undefined
    // The formatted text of a long code would be 8.01E+12, and the raw value of a computed number has floating-point errors.
    if (typeof cell?.v === 'number' && (cell.z ?? 'General') === 'General') return String(Number(cell.v.toPrecision(15)))
    const text = (cell?.w ?? String(cell?.v ?? '')).trim()
    return isCsv ? withoutMark(text) : text
  }
  return Array.from({ length: end.r + 1 }, (_, row) =>
    Array.from({ length: Math.min(end.c + 1, mostColumns) }, (_, column) => textAt(row, column)),
  )
}
