import type { Collection } from '../core/collection.ts'
import type { MovementRecord, ProductRecord } from '../records.ts'

/** A product that isn't stored yet comes without an id. */
export type BookedProduct = ProductRecord | Omit<ProductRecord, 'id'>

/** A movement before it is booked: out of a warehouse, into one, or both. */
export interface Entry
  extends
    Pick<MovementRecord, 'groupId' | 'type' | 'qty' | 'movementTimestamp'>,
    Partial<Pick<MovementRecord, 'code' | 'sourceId' | 'destinationId' | 'supplierId' | 'customerId'>> {
  product: BookedProduct
}

/** Adds decimal numbers without floating-point errors. */
const sum = (one: number, other: number) => Number((one + other).toFixed(5))

type StockOf = (product: BookedProduct) => Map<number, number>
const ownStock: StockOf = ({ stock }) => stock

function add(stock: Map<number, number>, placeId: number | null | undefined, qty: number) {
  if (!placeId) return
  const now = sum(stock.get(placeId) ?? 0, qty)
  if (now) stock.set(placeId, now)
  else stock.delete(placeId)
}

/** Moves stock in the order of the entries. Returns the entries for which the stock doesn't suffice, with the quantity in stock; they aren't moved. */
function move(entries: readonly Entry[], stockOf = ownStock) {
  const short = new Map<Entry, number>()
  for (const entry of entries) {
    const { qty, sourceId, destinationId } = entry
    const stock = stockOf(entry.product)
    const held = sourceId ? (stock.get(sourceId) ?? 0) : Infinity
    if (held < qty) {
      short.set(entry, held)
      continue
    }
    add(stock, sourceId, -qty)
    add(stock, destinationId, qty)
  }
  return short
}

/** Books movements. All changes of stock go through here. */
export function stockBook({ products, movements }: { products: Collection<ProductRecord>; movements: Collection<MovementRecord> }) {
  /** Checks entries without booking them: returns those for which the stock doesn't suffice, with the quantity in stock. */
  function shortages(entries: readonly Entry[]) {
    const copies = new Map(entries.map(({ product }) => [product, new Map(product.stock)]))
    return move(entries, product => copies.get(product)!)
  }

  /** Books the entries and stores their movements. Check them with `shortages` before. */
  function book(entries: readonly Entry[]): MovementRecord[] {
    const stored = entries.map(({ product, ...entry }) => ({ ...entry, product: 'id' in product ? product : products.add(product) }))
    move(stored)
    return stored.map(({ product, ...entry }) => movements.add({ ...entry, productId: product.id, uom: product.uom }))
  }

  /** Reverses and deletes a movement. Returns false, and changes nothing, when its goods are no longer in the destination. */
  function undo(movement: MovementRecord): boolean {
    const { productId, qty, sourceId, destinationId } = movement
    const { stock } = products.get(productId)
    if (destinationId && (stock.get(destinationId) ?? 0) < qty) return false
    add(stock, destinationId, -qty)
    add(stock, sourceId, qty)
    movements.remove(movement)
    return true
  }

  return { shortages, book, undo }
}
