/*
 * Turns recent productions into stock movements. For each production that started less than five
 * days ago, the SKU's material list times a piece count gives the quantities, which are booked
 * into the raw materials warehouse. Once the production has ended and is marked as manufactured,
 * the same quantities are booked out again and the good pieces are booked in as a product.
 */
import type { Collection } from '../core/collection.ts'
import { countOf } from '../production/productionFigures.ts'
import type { MovementRecord, ProductionRecord, ProductRecord, SamplingRecord, SkuRecord } from '../records.ts'
import { type Entry, stockBook } from '../warehouse/stock.ts'
import { day, hour } from '../core/times.ts'

interface Known {
  productions: Collection<ProductionRecord>
  skus: Collection<SkuRecord>
  products: Collection<ProductRecord>
  movements: Collection<MovementRecord>
}

/** Books the deliveries of materials for the productions of the last days, and the movements of those that have ended. */
export function bookMaterials({ productions, skus, products, movements }: Known) {
  const { book } = stockBook({ products, movements })
  const supplierOf = ({ id }: ProductRecord) => movements.first(({ productId, supplierId }) => productId === id && supplierId !== null)?.supplierId

  for (const run of productions.where(({ startTime }) => startTime !== null && startTime > Date.now() - 5 * day)) {
    const { groupId, stages, startTime, endTime, rawMaterialsWarehouseId, manufacturedProductsWarehouseId } = run
    const sku = skus.find(run.skuId)
    if (!sku?.materials) continue
    const counted = (kind: SamplingRecord['kind']) => stages.reduce((sum, stage) => sum + countOf(stage, kind), 0)
    // Needed twice: scraps use up material too, but only good pieces reach the warehouse of
    // finished products.
    const good = counted('good')
    // Running productions get 20 % more material than planned.
    const pieces = endTime ? good + counted('scraps') : Math.ceil(1.2 * stages.reduce((sum, { expectedPiecesNumber }) => sum + (expectedPiecesNumber ?? 0), 0))

    // With 80 planned pieces a running production gets material for 96. Rounding to five decimals
    // removes floating-point noise: 0.1 × 3 becomes 0.3 instead of 0.30000000000000004.
    const used = sku.materials.map(({ product: { id }, quantity }) => ({ groupId, product: products.get(id), qty: Number((quantity * pieces).toFixed(5)) }))
    book(used.map((entry): Entry => ({
      ...entry, type: 'IN', movementTimestamp: startTime! - hour, destinationId: rawMaterialsWarehouseId, supplierId: supplierOf(entry.product),
    })))
    // A running production keeps its delivery only; consumption and output follow from its end.
    if (!endTime || !run.manufactured) continue

    // A product created here is found by the next production of the same SKU, so it is added once.
    const made = products.first(({ code, serialNumber }) => code === sku.code && !serialNumber)
      ?? products.add({ code: sku.code, name: sku.description ?? sku.code, mainImageId: sku.mainImageId })
    const booked = book([
      ...used.map((entry): Entry => ({ ...entry, type: 'OUT', movementTimestamp: endTime, sourceId: rawMaterialsWarehouseId })),
      { groupId, product: made, qty: good, type: 'IN', movementTimestamp: endTime, destinationId: manufacturedProductsWarehouseId },
    ])
    for (const movement of booked) movement.productionId = run.id
  }
}
