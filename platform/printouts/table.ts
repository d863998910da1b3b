import { hasAtMost } from '../../app/components/inputs/numbers.ts'
import { readDecimal } from '../../app/core/readDecimal.ts'
import type { UploadedFile } from '../core/api.ts'
import { type Message, refuse, refuseRows, requiredField } from '../core/refusal.ts'
import { readSpreadsheet } from './spreadsheet.ts'

const mostRows = 5000

/** One row of a file, by the names of its columns. */
export interface TableRow<Column extends string> {
  number: number
  text: (column: Column) => string
  /** Reports an empty field. */
  filled: (column: Column) => string
  /** At least 0, with at most 6 decimals; null when empty. */
  value: (column: Column) => number | null
  /** The file is read on, to tell everything that is wrong in it, and then refused. */
  report: (column: Column, message: Message) => void
}

export const isValue = (value: number) => value >= 0 && hasAtMost(value, 6)
export const invalidValue: Message = { en: 'Invalid number: at least 0, with at most 6 decimals.', it: 'Numero non valido: almeno 0, con al massimo 6 decimali.' }

/** Reads all rows below the head, or ends the request with what is wrong in each of them. */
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
    refuseRows([{ number: 1, messages: missing.map(column => ({ en: `The column “${column}” is missing.`, it: `Manca la colonna “${column}”.` })) }])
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
      number, text, report,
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
  // An empty sample would else replace everything by nothing.
  if (!entries.length) refuse(400, 82, { en: 'The file has no rows below the header.', it: 'Il file non ha righe sotto l’intestazione.' })
  return entries
}
