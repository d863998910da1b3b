import { type Collection, collection, type Row } from '../core/collection.ts'
import type { ContactRecord, DeliveryNoteRecord, FileRecord, ItemRecord, MovementRecord, PointRecord, ProductRecord } from '../records.ts'
import { type Entry, stockBook } from '../warehouse/stock.ts'
import { families, pumps } from './products.ts'
import { randomNumbers } from './randomNumbers.ts'
import { productPictures } from './productPictures.ts'
import { mainGroupId } from './groups.ts'
import { day, hour } from '../core/times.ts'

interface Known {
  items: Collection<ItemRecord>
  contacts: Collection<ContactRecord>
  points: Collection<PointRecord>
  images: Collection<FileRecord>
}

/** Creates about 200 products, and a year of warehouse movements. */
export function createWarehouse({ items, contacts, points, images }: Known) {
  const { below, oneOf, some } = randomNumbers()
  const now = Date.now()
  const own = <Owned extends Row & { groupId: number }>(rows: Collection<Owned>) => rows.where(row => row.groupId === mainGroupId)
  const places = Object.fromEntries(own(items).filter(({ type }) => type === 'WAREHOUSE').map(({ name, id }) => [name, id]))
  const suppliers = new Map(own(contacts).map(({ companyName, id }) => [companyName, id]))
  const customers = own(contacts).filter(({ customer, isCompany }) => customer && isCompany)
  const pictures = Object.fromEntries(productPictures.map(({ name, data }) => [name, images.add({ name: `${name}.svg`, type: 'image/svg+xml', data }).id]))

  const products = collection<ProductRecord>(82_001, () => ({
    groupId: mainGroupId, name: '', code: '', uom: 'pcs', serialNumber: null, ds: null, expirationTimestamp: null, mainImageId: null,
    productAttributeList: [], stock: new Map(),
  }))
  const movements = collection<MovementRecord>(84_001, () => ({
    groupId: mainGroupId, type: 'OUT', movementTimestamp: now, code: null, qty: 1, uom: '', productId: 0,
    sourceId: null, destinationId: null, supplierId: null, customerId: null, productionId: null,
  }))
  const deliveryNotes = collection<DeliveryNoteRecord>(55_001, () => ({
    groupId: mainGroupId, number: '', movementCode: '', movementTimestamp: now, pickUpTimestamp: now,
    reasonForTransport: 'Sale', placeOfDestination: '', transportationProvider: 'CARRIER', carrier: 'Trasporti Quattrovie', notes: null,
  }))
  const { book } = stockBook({ products, movements })

  const articles = families.flatMap(({ code, name, uom, sizes, measure: [label, unit], also, keeps, ...family }) =>
    sizes.split(' ').map((size, index) => ({
      ...family,
      product: products.add({
        code: `${code}-${size.replace('.', '')}`, name: name.replace('#', size), uom, mainImageId: pictures[family.picture],
        serialNumber: keeps ? `L26-${code.slice(3)}${index + 1}` : null,
        expirationTimestamp: keeps ? now + (keeps - index * 45) * day : null,
        productAttributeList: [{ name: label, value: size, uom: unit ?? null }, ...also ? [{ name: also[0], value: also[1] }] : []],
      }),
    })))
  const bought = [...Map.groupBy(articles.filter(({ supplier }) => supplier), ({ supplier }) => supplier!)]
  const made = articles.filter(({ supplier }) => !supplier)

  const numbers = new Map<number, number>()
  function newCode(time: number) {
    const year = new Date(time).getFullYear()
    const number = (numbers.get(year) ?? 0) + 1
    numbers.set(year, number)
    return `DDT ${year}-${String(number).padStart(4, '0')}`
  }

  const record = (movementTimestamp: number, lines: Pick<Entry, 'product' | 'qty'>[], rest: Partial<Entry>) =>
    book(lines.map(line => ({ groupId: mainGroupId, type: 'OUT', movementTimestamp, ...rest, ...line })))

  /** Picks some products at random from a warehouse, with a part of their stock. */
  function pickProducts(place: string, count: number) {
    const id = places[place]!
    return some(products.where(({ stock }) => stock.has(id)), count).map((product) => {
      const held = product.stock.get(id)!
      return { product, sourceId: id, qty: product.uom === 'pcs' ? Math.ceil(held / 6) : Math.min(held, Math.ceil(held * 1.7) / 10) }
    })
  }

  const deliver = (time: number, [supplier, offered]: (typeof bought)[number], count = offered.length) => record(
    time,
    some(offered, count).map(({ product, lot, place }) => ({ product, destinationId: places[place], qty: lot })),
    { type: 'IN', code: newCode(time), supplierId: suppliers.get(supplier) },
  )

  function manufacture(time: number, result: Pick<Entry, 'product' | 'qty'>, place: string) {
    record(time, pickProducts('Raw materials', 6 + below(4)), {})
    record(time, [result], { type: 'IN', destinationId: places[place] })
  }

  function ship(time: number) {
    const code = newCode(time)
    const { id } = oneOf(customers)
    record(time, below(8) ? pickProducts('Spare parts', 1 + below(5)) : pickProducts('Finished goods', 1), { code, customerId: id })
    if (!below(3)) return
    const { address, zipCode, cityName } = points.first(point => point.contactId === id)!
    const placeOfDestination = `${address}\n${zipCode} ${cityName}`
    deliveryNotes.add({ number: code, movementCode: code, movementTimestamp: time, pickUpTimestamp: time + 2 * hour, placeOfDestination })
  }

  const orders = pumps.flatMap(({ code, name, made: count, flow, power }) => Array.from({ length: count }, (_, index) => ({
    code, name, uom: 'pcs', groupId: mainGroupId, ds: null, expirationTimestamp: null, mainImageId: pictures.pump!, stock: new Map<number, number>(),
    serialNumber: `${code.slice(3)}-26-${String(index + 1).padStart(3, '0')}`,
    productAttributeList: [{ name: 'Flow', value: flow, uom: 'm³/h' }, { name: 'Power', value: power, uom: 'kW' }],
  })))

  const opening = new Date(now - 365 * day).setHours(7, 30)
  for (const supplier of bought) deliver(opening, supplier)
  for (const { product, lot, place } of made) manufacture(opening + hour, { product, qty: lot }, place)

  for (let start = opening + day; start < now - 10 * hour; start += day) {
    if ([0, 6].includes(new Date(start).getDay())) continue
    // The time of day varies.
    const time = start + below(hour)
    deliver(time, oneOf(bought), 3 + below(4))
    const pump = below(4) ? undefined : some(orders, 1)[0]
    const { product, lot, place } = oneOf(made)
    if (pump) manufacture(time + hour, { product: orders.splice(orders.indexOf(pump), 1)[0]!, qty: 1 }, 'Finished goods')
    else manufacture(time + hour, { product, qty: lot }, place)
    ship(time + 2 * hour)
    if (below(2)) ship(time + 3 * hour)
    else record(time + 3 * hour, pickProducts('Raw materials', 2), { code: newCode(time), destinationId: places['Spare parts'] })
  }
  return { products, movements, deliveryNotes }
}
