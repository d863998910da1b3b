/*
 * Moves SKUs and their line associations between the records and Excel or CSV sheets. Each entry
 * of `kinds` joins the columns of a sheet with a function that writes its rows and one that
 * imports them, and a loop at the end turns each entry into a sample, an export and an import
 * endpoint. Imports work in two phases: all rows are read and checked first, and the records are
 * changed afterwards. With the query flag `integration` an import adds to what is there, without
 * it the import replaces it.
 */
import type { Call } from '../core/api.ts'
import { isSheetFormat, spreadsheet } from '../printouts/spreadsheet.ts'
import { readTable, type TableRow } from '../printouts/table.ts'
import type { GroupRecord, SkuRecord } from '../records.ts'
import type { Message } from '../core/refusal.ts'
import { isAdmin, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { tagOf } from '../organisation/tags.ts'

const values = ['Theoretical speed', 'Conversion factor', 'Target speed'] as const
const skuColumns = ['Code', 'Description', 'Family', ...values, 'Status'] as const
const lineColumns = ['Sku code', 'Line code', ...values] as const

const twice: Message = { en: 'This is already in an earlier row.', it: 'È già presente in una riga precedente.' }
const unknown: Message = { en: 'Unknown code.', it: 'Codice inesistente.' }
const ambiguous: Message = { en: 'Several lines have this code.', it: 'Più linee hanno questo codice.' }
const notPositive: Message = { en: 'It has to be greater than 0.', it: 'Deve essere maggiore di 0.' }
const noStatus: Message = { en: 'It is either ACTIVE or DISABLED.', it: 'Può essere solo ACTIVE o DISABLED.' }

/**
 * The order has to match that of `values`, since these three cells are placed under the column
 * titles by position only.
 */
const valuesOf = ({ theoreticalSpeed, conversionFactor, targetSpeed }: SkuRecord | SkuRecord['lines'][number]) => [
  theoreticalSpeed,
  conversionFactor,
  targetSpeed,
]

function readValues(row: TableRow<(typeof values)[number]>) {
  const conversionFactor = row.value('Conversion factor')
  // Only a 0 is reported here. An empty cell gives null, which passes and later means that the
  // field keeps its value or gets a default.
  if (conversionFactor === 0) row.report('Conversion factor', notPositive)
  return { theoreticalSpeed: row.value('Theoretical speed'), conversionFactor, targetSpeed: row.value('Target speed') }
}

/** Drops empty cells, so that an import keeps the present values of those fields. */
const filledIn = <Entry extends object>(entry: Entry) =>
  Object.fromEntries(Object.entries(entry).filter(([, value]) => value !== null && value !== '')) as {
    [Name in keyof Entry]?: NonNullable<Entry[Name]>
  }

/** Returns a function that tells whether it was called with the same text before. */
function repeats() {
  const seen = new Set<string>()
  // `add` returns the set itself, which is truthy, so for a new text the right side records it and
  // gives false. A known text stops at `has` and gives true.
  return (text: string) => seen.has(text) || !seen.add(text)
}

/** Import and export of SKUs, and of the lines that make them, as Excel or CSV. A file with any error is rejected as a whole. */
export const skuFiles: Service = ({ at, records }) => {
  const { skus, skuFamilies, items } = records
  const skusOf = (group: GroupRecord) => skus.where(sku => sku.groupId === group.id)
  const linesOf = (group: GroupRecord) => items.where(item => item.groupId === group.id && item.type === 'LINE')

  function importSkus({ caller: { group }, files: [file], query }: Call) {
    const isRepeated = repeats()
    const entries = readTable(file, skuColumns, row => {
      const code = row.filled('Code')
      // Codes are compared in lower case, as in the lookup below, so `ab1` after `AB1` counts as a
      // repeat.
      if (code && isRepeated(code.toLowerCase())) row.report('Code', twice)
      // An empty status is allowed. It becomes null in `active`, which `filledIn` drops, so the
      // SKU keeps its state.
      const status = row.text('Status').toUpperCase()
      if (!['', 'ACTIVE', 'DISABLED'].includes(status)) row.report('Status', noStatus)
      return {
        code,
        family: row.text('Family'),
        description: row.text('Description'),
        active: status ? status === 'ACTIVE' : null,
        ...readValues(row),
      }
    })

    // Has to come after the table has been read, so that a rejected file removes nothing, and
    // before `known` is built, so that the rows then create new SKUs instead of changing removed
    // ones.
    if (!query.flag('integration')) skusOf(group).forEach(skus.remove)
    const known = new Map(skusOf(group).map(sku => [sku.code.toLowerCase(), sku]))
    for (const { family, ...entry } of entries) {
      // The family is taken out of the entry because the file holds its name, while the record
      // needs an id. An empty family cell leaves `familyId` alone.
      const changes = { ...filledIn(entry), ...(family && { familyId: tagOf(skuFamilies, group.id, family).id }) }
      // The entry contains the code too, so a row with `ab1` updates the SKU `AB1` and also
      // changes its spelling to `ab1`.
      Object.assign(known.get(entry.code.toLowerCase()) ?? skus.add({ groupId: group.id }), changes)
    }
  }

  function importLines({ caller: { group }, files: [file], query }: Call) {
    const known = new Map(skusOf(group).map(sku => [sku.code.toLowerCase(), sku]))
    // Several lines of a group may share a code, so they are grouped rather than mapped one to
    // one. A second line under the same code makes the row ambiguous.
    const lines = Map.groupBy(linesOf(group), line => line.code.toLowerCase())
    const isRepeated = repeats()
    const entries = readTable(file, lineColumns, row => {
      const sku = known.get(row.filled('Sku code').toLowerCase())
      const [line, other] = lines.get(row.filled('Line code').toLowerCase()) ?? []
      // Only a code that was entered can be unknown, so an empty cell doesn't get this message.
      if (!sku && row.text('Sku code')) row.report('Sku code', unknown)
      if (!line && row.text('Line code')) row.report('Line code', unknown)
      if (other) row.report('Line code', ambiguous)
      if (sku && line && isRepeated(`${sku.id} ${line.id}`)) row.report('Line code', twice)
      return { sku, line, ...readValues(row) }
    })

    // Clears the lines of all SKUs in the group, including those that the file doesn't mention.
    if (!query.flag('integration')) for (const sku of known.values()) sku.lines = []
    for (const { sku, line, ...own } of entries) {
      // The assertions on `sku` and `line` depend on the reports above: a file with an unknown
      // code never gets this far.
      const present = sku!.lines.find(({ lineId }) => lineId === line!.id)
      // An association that exists keeps its values where cells are empty. A new one takes the
      // conversion factor of its SKU instead: with 2 on the SKU and an empty cell, it gets 2. Its
      // empty speeds stay null.
      if (present) Object.assign(present, filledIn(own))
      else sku!.lines.push({ lineId: line!.id, ...own, conversionFactor: own.conversionFactor ?? sku!.conversionFactor })
    }
  }

  const kinds = {
    sku: {
      name: 'sku',
      columns: skuColumns,
      importFile: importSkus,
      rowsOf: (group: GroupRecord) =>
        skusOf(group).map(sku => [
          sku.code,
          sku.description,
          skuFamilies.find(sku.familyId)?.description ?? null,
          ...valuesOf(sku),
          sku.active ? 'ACTIVE' : 'DISABLED',
        ]),
    },
    skuLineAssociations: {
      name: 'sku_line',
      columns: lineColumns,
      importFile: importLines,
      rowsOf: (group: GroupRecord) =>
        skusOf(group).flatMap(sku =>
          sku.lines.flatMap(association => {
            const line = items.find(association.lineId)
            // An association whose line can't be found any more is left out of the export.
            return line ? [[sku.code, line.code, ...valuesOf(association)]] : []
          }),
        ),
    },
  }

  const { get, post } = at('vorkanta-sku')
  for (const [path, { name, columns, importFile, rowsOf }] of Object.entries(kinds)) {
    const file = (title: string, { query }: Call, rows: (string | number | null)[][]) => {
      const format = query.text('format').toUpperCase()
      // A missing or unknown format falls back to XLSX rather than failing. The titles are the
      // first row, so a sample with no rows still shows the columns.
      return spreadsheet(title, isSheetFormat(format) ? format : 'XLSX', [[...columns], ...rows])
    }
    get(`files/${path}/sample`, call => file(`${name}_sample`, call, []))
    get(`files/${path}`, call => {
      requireRight(isAdmin(call.caller))
      return file(name, call, rowsOf(call.caller.group))
    })
    post(`files/${path}`, call => {
      requireRight(isAdmin(call.caller))
      importFile(call)
    })
  }
}
