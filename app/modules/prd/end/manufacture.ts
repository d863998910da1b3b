import type { BomItem, Sku } from '@/items/records'
import type { ProductionInstance } from '../records'
import type { Manufacture, NewProduct, Product, Warehouse } from '../../wrh/records'
import { t } from '@/core/texts/translationsService'
import { availability, roundQuantity } from '../../wrh/stock'

/** A line of the bill of materials, with the matching products in the line's warehouse. */
export interface UsedMaterial {
  item: BomItem
  needed: number
  /** The proposed quantity; if `qty` differs from it, the user has typed it. */
  products: { product: Product; held: number; qty: number | null; proposed: number }[]
}

/** The materials to book. Empty without a bill of materials or a warehouse to take them from. */
export const bomItemsOf = ({ sku, rawMaterialsWarehouse }: Pick<ProductionInstance, 'sku' | 'rawMaterialsWarehouse'>): BomItem[] =>
  (rawMaterialsWarehouse && sku?.bom?.items) || []

export const usedOf = ({ products }: UsedMaterial) => roundQuantity(products.reduce((total, { qty }) => total + (qty ?? 0), 0))
export const missingOf = (material: UsedMaterial) => roundQuantity(material.needed - usedOf(material))

/**
 * Proposes quantities for this number of pieces, taking products in the server's order until the stock of each runs out.
 * Keeps quantities that the user has typed.
 */
export function proposeQuantities(pieces: number, materials: readonly UsedMaterial[]) {
  for (const material of materials) {
    material.needed = roundQuantity(material.item.quantity * pieces)
    const open = material.products.filter(({ qty, proposed }) => qty === proposed)
    for (const row of open) row.qty = row.proposed = 0
    for (const row of open) row.qty = row.proposed = Math.max(0, Math.min(missingOf(material), row.held))
  }
}

export function materialsToUse(items: readonly BomItem[], pieces: number, stock: readonly Product[], warehouse: Pick<Warehouse, 'id'>) {
  const materials = items.map((item): UsedMaterial => ({
    item,
    needed: 0,
    products: stock
      .filter(({ code }) => code === item.product.code)
      .map(product => ({ product, held: availability(product, warehouse), qty: 0, proposed: 0 })),
  }))
  proposeQuantities(pieces, materials)
  return materials
}

export const pickingOf = (materials: readonly UsedMaterial[], { id: warehouseId }: Pick<Warehouse, 'id'>): Manufacture['picking'] =>
  materials.flatMap(({ products }) => products.flatMap(({ product: { id }, qty }) => (qty ? { warehouseId, product: { id }, qty } : [])))

/** Good pieces that share a serial number. */
interface SerialGroup {
  key: number
  name: string
  qty: number | null
}

/** What the user enters about the pieces made. */
export interface Output {
  warehouse: Warehouse | null
  groups: SerialGroup[]
  scrapName: string
  scrapCode: string
}

/** Scraps need another code than the good pieces, as they would be the same product otherwise. */
export const isGoodPiecesCode = (scrapCode: string, sku: Pick<Sku, 'code'> | null) => sku !== null && scrapCode.trim() === sku.code.trim()
export const isDuplicate = (name: string, groups: readonly SerialGroup[]) =>
  groups.filter(group => group.name.trim() === name.trim()).length > 1

export const piecesInGroups = ({ groups }: Pick<Output, 'groups'>) =>
  roundQuantity(groups.reduce((total, { qty }) => total + (qty ?? 0), 0))

/** Whether the user has entered enough for the pieces made. */
export const isOutputComplete = (output: Output, { good, scraps }: { good: number; scraps: number }) =>
  piecesInGroups(output) <= good && (!scraps || Boolean(output.scrapName.trim() && output.scrapCode.trim()))

/** Returns the stored product with the same code and serial number, or `made` if there is none. */
const storedProductOr = (made: NewProduct, found: readonly Product[]) =>
  found.findLast(({ code, serialNumber }) => code === made.code && (serialNumber || null) === (made.serialNumber || null)) ?? made

/** `found` holds stored products with these codes; other products are created. */
export function depositOf(
  { warehouse, groups, scrapName, scrapCode }: Output,
  sku: Pick<Sku, 'code' | 'description'> | null,
  made: { good: number; scraps: number },
  found: readonly Product[],
): Manufacture['deposit'] {
  const productOf = (code: string, name: string, serialNumber?: string) =>
    storedProductOr({ code, name: name || code, serialNumber, uom: t('pieces'), productAttributeList: [] }, found)
  // Without a SKU there is no product code for the good pieces.
  const good = sku ? [{ name: undefined, qty: made.good - piecesInGroups({ groups }) }, ...groups] : []
  return [
    ...good.map(({ name, qty }) => ({ product: productOf(sku!.code, sku!.description ?? '', name?.trim()), qty: qty ?? 0 })),
    ...(made.scraps ? [{ product: productOf(scrapCode.trim(), scrapName.trim()), qty: made.scraps }] : []),
  ]
    .filter(({ qty }) => qty > 0)
    .map(line => ({ warehouseId: warehouse!.id, ...line }))
}
