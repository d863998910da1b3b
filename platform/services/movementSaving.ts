/*
 * Turns the lines of warehouse forms into stock entries and books them together. Movements and
 * manufactures differ only in how their lines are built; both end in `save`, which checks each
 * line by itself, then asks the stock book for shortages among the lines that passed, and books
 * only if no message was collected. Products are either looked up in the group or built from the
 * form, and the stock book works on the same records.
 */
import { itemTypes } from '../../app/core/constants.ts'
import type { Fields } from '../core/fields.ts'
import type { Records } from '../records.ts'
import { asText, type Message, refuseForm } from '../core/refusal.ts'
import type { Caller } from '../core/sessions.ts'
import { type BookedProduct, type Entry, stockBook } from '../warehouse/stock.ts'

/** A line of a form. Validation errors name it by its label and number. */
interface Line {
  /**
   * Also the key under which the messages of a list are grouped in the report.
   */
  label: string
  number: number
  /** Undefined when it was deleted. */
  product?: BookedProduct
  /** The unit of measurement in the form, which must be that of the product. */
  uom: string
  /**
   * The product is kept apart because it may be undefined here. `save` adds it once the line has
   * passed.
   */
  entry: Omit<Entry, 'product'>
}

const gone: Message = { en: 'this product no longer exists.', it: 'questo prodotto non esiste più.' }
const incomplete: Message = {
  en: 'code, name and unit of measurement are required.',
  it: 'codice, nome e unità di misura sono obbligatori.',
}
const endless: Message = {
  en: 'the source or the destination is missing or no longer exists.',
  it: 'l’origine o la destinazione manca o non esiste più.',
}
const circular: Message = { en: 'source and destination are the same warehouse.', it: 'origine e destinazione sono lo stesso magazzino.' }
const countless: Message = { en: 'the quantity must be a number above 0.', it: 'la quantità deve essere un numero maggiore di 0.' }

const otherUnit = (sent: string, own: string): Message => ({
  en: `it is counted in ${asText(own)}, not in ${asText(sent)}.`,
  it: `si misura in ${asText(own)}, non in ${asText(sent)}.`,
})

/**
 * Nothing in stock has its own wording. Otherwise the amount is written by language: 12500.5 kg
 * reads 12,500.5 in English and 12.500,5 in Italian.
 */
const short = ({ uom }: BookedProduct, held: number): Message =>
  held
    ? {
        en: `only ${held.toLocaleString('en')} ${asText(uom)} available.`,
        it: `disponibili solo ${held.toLocaleString('it')} ${asText(uom)}.`,
      }
    : { en: 'none available.', it: 'nessuna disponibilità.' }

/**
 * Text of only blanks becomes null, so optional fields are never stored as empty strings.
 */
const textOrNone = (sent: Fields, field: string) => sent.text(field).trim() || null

/** Reads the fields of a product in a form. */
export const readProduct = (sent: Fields) => ({
  code: sent.text('code').trim(),
  name: sent.text('name').trim(),
  uom: sent.text('uom').trim(),
  ds: textOrNone(sent, 'ds'),
  serialNumber: textOrNone(sent, 'serialNumber'),
  expirationTimestamp: sent.number('expirationTimestamp'),
  productAttributeList: sent
    .records('productAttributeList')
    .map(attribute => ({ name: attribute.text('name').trim(), value: attribute.text('value').trim(), uom: textOrNone(attribute, 'uom') })),
})

/** Validates and books movements and manufactures. If any line is invalid, nothing is booked and the errors of all lines are reported. */
export function movementSaving(records: Records) {
  const { products, movements, items, contacts } = records
  const { shortages, book } = stockBook(records)

  // An id finds a product only within the group, and undefined marks one that is gone. Without an
  // id a new product is made up from the form with an empty stock; it is not added to the records
  // here.
  function productIn(sent: Fields, groupId: number): BookedProduct | undefined {
    const id = sent.text('productId') || sent.record('product').text('id')
    return id
      ? products.where(product => product.groupId === groupId && String(product.id) === id)[0]
      : { ...readProduct(sent.record('product')), groupId, mainImageId: null, stock: new Map() }
  }

  // Returns the first fault only, or undefined for a valid line. The order matters: the later
  // tests read fields of the product and rely on at least one place being set.
  function faultOf({ product, uom, entry }: Line) {
    const { groupId, type, qty, sourceId, destinationId, supplierId, customerId } = entry
    // `find` comes first so that an unknown id gives false; `get` is reached only for an item
    // known to exist in the group.
    const isWarehouse = (id: number) => items.find(id)?.groupId === groupId && items.get(id).type === itemTypes.warehouse
    const isContact = (id: number) => contacts.find(id)?.groupId === groupId
    // Drops places that are null or undefined: no source and destination 5 gives [5].
    const places = [sourceId, destinationId].flatMap(id => id ?? [])
    const people = [supplierId, customerId].flatMap(id => id ?? [])

    if (!product) return gone
    if (!product.code || !product.name || !product.uom) return incomplete
    // A movement in needs a destination and one out needs a source; the opposite side may stay
    // empty. Each place that is given must still be a warehouse of the group, and each person one
    // of its contacts.
    if (!(type === 'IN' ? destinationId : sourceId) || !places.every(isWarehouse) || !people.every(isContact)) return endless
    // At least one place is set by now, so two missing ones can't be mistaken for the same
    // warehouse.
    if (sourceId === destinationId) return circular
    // Written as a negation so that NaN is refused too, which `qty <= 0` would let through.
    if (!(qty > 0)) return countless
    // A form without a unit is accepted; only a unit that differs from the product's is a fault.
    return uom && uom !== product.uom ? otherUnit(uom, product.uom) : undefined
  }

  function save(lines: Line[]) {
    const report: Record<string, Message[]> = {}
    const blame = ({ label, number, product }: Line, { en, it }: Message) => {
      const name = product?.name ? `, ${asText(product.name)}` : ''
      ;(report[label] ??= []).push({ en: `Row ${number}${name}: ${en}`, it: `Riga ${number}${name}: ${it}` })
    }

    // Keyed by the entry object itself, so a shortage can be traced to the line it came from. This
    // needs `shortages` to hand back the same objects, not copies.
    const entries = new Map<Entry, Line>()
    for (const line of lines) {
      const { product, entry } = line
      const fault = faultOf(line)
      if (fault || !product) blame(line, fault ?? gone)
      else entries.set({ ...entry, product }, line)
    }
    // The valid entries are judged together, since several lines may draw on the same stock. Lines
    // with a fault take no part, but their messages are in the same report.
    for (const [entry, held] of shortages([...entries.keys()])) blame(entries.get(entry)!, short(entry.product, held))
    if (Object.keys(report).length) refuseForm(report)
    return book([...entries.keys()])
  }

  /** The next free number for a transport document of the year. */
  function newCode(time: number) {
    const start = `DDT ${new Date(time).getFullYear()}-`
    // Codes of other years, and endings that are not numbers, count as 0. With 0007 and 0012
    // booked for the year, the next ending is 0013; with none it is 0001. Movements of all groups
    // are searched, and a number above 9999 simply grows longer.
    const numbers = Array.from(movements, ({ code }) => (code?.startsWith(start) ? Number(code.slice(start.length)) || 0 : 0))
    return start + String(numbers.reduce((highest, number) => Math.max(highest, number), 0) + 1).padStart(4, '0')
  }

  return {
    /** Books the lines of a picking or deposit under one transport document code. */
    saveMovements({ group }: Caller, sent: Fields[]) {
      // Taken once, so that lines without their own time share one timestamp and the generated
      // code belongs to the same year.
      const time = Date.now()
      const generated = newCode(time)
      // Any type other than IN is booked as OUT. A missing quantity becomes 0, which `faultOf`
      // then refuses, so it shows up as a message for its row.
      return save(
        sent.map((line, index): Line => ({
          label: 'products',
          number: index + 1,
          product: productIn(line, group.id),
          uom: line.text('uom'),
          entry: {
            groupId: group.id,
            type: line.text('type') === 'IN' ? 'IN' : 'OUT',
            qty: line.number('qty') ?? 0,
            movementTimestamp: line.number('movementTimestamp') ?? time,
            code: line.text('code').trim() || generated,
            sourceId: line.number('warehouseSourceId'),
            destinationId: line.number('warehouseDestinationId'),
            supplierId: line.number('supplierUUID'),
            customerId: line.number('customerUUID'),
          },
        })),
      )
    },

    /** Books a manufacture: materials leave their warehouse without a destination, and products enter theirs without a source. */
    saveManufacture({ group }: Caller, manufacture: Fields) {
      // Row numbers start at 1 in each list; the label tells a material in row 1 from a product in
      // row 1.
      const linesOf = (list: 'picking' | 'deposit') =>
        manufacture.records(list).map((line, index): Line => {
          const place = line.number('warehouseId')
          return {
            label: list === 'picking' ? 'manufacture_source' : 'products',
            number: index + 1,
            product: productIn(line, group.id),
            uom: line.text('uom'),
            entry: {
              groupId: group.id,
              qty: line.number('qty') ?? 0,
              movementTimestamp: Date.now(),
              ...(list === 'picking' ? { type: 'OUT' as const, sourceId: place } : { type: 'IN' as const, destinationId: place }),
            },
          }
        })
      // Both lists go through one `save`, so a fault among the products also keeps the materials
      // from being taken out.
      return save([...linesOf('picking'), ...linesOf('deposit')])
    },
  }
}
