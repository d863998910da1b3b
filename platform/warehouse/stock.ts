import type { Collection } from '../core/collection.ts'
import type { MovementRecord, ProductRecord } from '../records.ts'

/** A product that isn't stored yet comes without an id. */
export type BookedProduct = ProductRecord | Omit<ProductRecord, 'id'>

/** A movement before it is booked: out of a warehouse, into one, or both. */
export interface Entry extends Pick<MovementRecord, 'groupId' | 'type' | 'qty' | 'movementTimestamp'>,
  Partial<Pick<MovementRecord, 'code' | 'sourceId' | 'destinationId' | 'supplierId' | 'customerId'>> {
  product: BookedProduct
}

/** Sums of decimals without their rounding errors. */
const sum = (one: number, other: number) => Number((one + other).toFixed(5))

type StockOf = (product: BookedProduct) => Map<number, number>
const ownStock: StockOf = ({ stock }) => stock

function add(stock: Map<number, number>, placeId: number | null | undefined, qty: number) {
  if (!placeId) return
  const now = sum(stock.get(placeId) ?? 0, qty)
  if (now) stock.set(placeId, now)
  else stock.delete(placeId)
}

/** Moves in the order of the entries, and answers those for which there is too little, with what there was. */
function move(entries: readonly Entry[], stockOf = ownStock) {
  const short = new Map<Entry, number>()
  for (const entry of entries) {
    const { qty, sourceId, destinationId } = entry
    const stock = stockOf(entry.product)
    const held = sourceId ? stock.get(sourceId) ?? 0 : Infinity
    if (held < qty) {
      short.set(entry, held)
      continue
    }
    add(stock, sourceId, -qty)
    add(stock, destinationId, qty)
  }
  return short
}

/** The one place that changes what warehouses hold. */
export function stockBook({ products, movements }: { products: Collection<ProductRecord>, movements: Collection<MovementRecord> }) {
  /** Which of the entries would take more than there is, and how much that is; nothing is moved. */
  function shortages(entries: readonly Entry[]) {
    const copies = new Map(entries.map(({ product }) => [product, new Map(product.stock)]))
    return move(entries, product => copies.get(product)!)
  }

  /** For entries without shortages. */
  function book(entries: readonly Entry[]): MovementRecord[] {
    const stored = entries.map(({ product, ...entry }) => ({ ...entry, product: 'id' in product ? product : products.add(product) }))
    move(stored)
    return stored.map(({ product, ...entry }) => movements.add({ ...entry, productId: product.id, uom: product.uom }))
  }

  /** Takes a movement back, unless what it brought has gone on since. */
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
