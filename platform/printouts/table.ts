import { hasAtMost } from '../../app/components/inputs/numbers.ts'
import { readDecimal } from '../../app/core/readDecimal.ts'
import type { UploadedFile } from '../core/api.ts'
import { type Message, refuse, refuseRows, requiredField } from '../core/refusal.ts'
import { readSpreadsheet } from './spreadsheet.ts'

const mostRows = 5000

/** A row of an imported file, whose cells are read by the names of their columns. */
export interface TableRow<Column extends string> {
  number: number
  text: (column: Column) => string
  /** The text of a required cell; reports an error when it is empty. */
  filled: (column: Column) => string
  /** The number in a cell: at least 0, with at most 6 decimals; null when it is empty. */
  value: (column: Column) => number | null
  /** Reports an error in a cell. The remaining rows are still checked, and then the file is rejected with all errors. */
  report: (column: Column, message: Message) => void
}

export const isValue = (value: number) => value >= 0 && hasAtMost(value, 6)
export const invalidValue: Message = {
  en: 'Invalid number: at least 0, with at most 6 decimals.',
  it: 'Numero non valido: almeno 0, con al massimo 6 decimali.',
}

/** Reads an imported Excel or CSV file: all rows below the header. Ends the request with the errors of each row, if there are any. */
export function readTable<Column extends string, Entry>(
  file: UploadedFile | undefined,
  columns: readonly Column[],
  readRow: (row: TableRow<Column>) => Entry,
): Entry[] {
  const rows = file && readSpreadsheet(file.data, mostRows + 2)
  if (!rows) return refuse(400, 80, { en: 'This file is not a readable spreadsheet.', it: 'Il file non è un foglio di calcolo leggibile.' })
  if (rows.length > mostRows + 1) {
    return refuse(400, 81, { en: `The file has more than ${mostRows} rows.`, it: `Il file ha più di ${mostRows} righe.` })
  }

  const [head = [], ...body] = rows
  const places = new Map(columns.map(column => [column, head.findIndex(name => name.toLowerCase() === column.toLowerCase())]))
  const missing = columns.filter(column => places.get(column)! < 0)
  if (missing.length) {
    refuseRows([
      { number: 1, messages: missing.map(column => ({ en: `The column “${column}” is missing.`, it: `Manca la colonna “${column}”.` })) },
    ])
  }

  const faults = new Map<number, Message[]>()
  const entries = body.flatMap((cells, index) => {
    if (!cells.some(Boolean)) return []
    const number = index + 2
    const text = (column: Column) => cells[places.get(column)!] ?? ''
    const report = (column: Column, { en, it }: Message) => {
      const messages = faults.get(number) ?? []
      faults.set(number, [...messages, { en: `${column}: ${en}`, it: `${column}: ${it}` }])
    }
    return readRow({
      number,
      text,
      report,
      filled(column) {
        if (!text(column)) report(column, requiredField)
        return text(column)
      },
      value(column) {
        const value = readDecimal(text(column))
        if (value === null ? text(column) : !isValue(value)) report(column, invalidValue)
        return value
      },
    })
  })
  if (faults.size) refuseRows([...faults].map(([number, messages]) => ({ number, messages })))
  // Otherwise importing the empty sample file would delete all records.
  if (!entries.length) refuse(400, 82, { en: 'The file has no rows below the header.', it: 'Il file non ha righe sotto l’intestazione.' })
  return entries
}
