import type { BomItem, Sku } from '@/items/records'
import type { ProductionInstance } from '../records'
import type { Manufacture, NewProduct, Product, Warehouse } from '../../wrh/records'
import { t } from '@/core/texts/translationsService'
import { availability, roundQuantity } from '../../wrh/stock'

/** A line of the bill of materials, with the matching products in the line's warehouse. */
export interface UsedMaterial {
  item: BomItem
  needed: number
  products: { product: Product; held: number; qty: number | null }[]
}

/** The materials to book. Empty without a bill of materials or a warehouse to take them from. */
export const bomItemsOf = ({ sku, rawMaterialsWarehouse }: Pick<ProductionInstance, 'sku' | 'rawMaterialsWarehouse'>): BomItem[] =>
  (rawMaterialsWarehouse && sku?.bom?.items) || []

export const usedOf = ({ products }: UsedMaterial) => roundQuantity(products.reduce((total, { qty }) => total + (qty ?? 0), 0))
export const missingOf = (material: UsedMaterial) => roundQuantity(material.needed - usedOf(material))

/**
 * Adapts the quantities to another number of pieces, by the difference only, as the user may have typed them. Products are taken in
 * the server's order until the stock of each runs out, so the one used last changes first.
 */
export function adaptQuantities(pieces: number, materials: readonly UsedMaterial[]) {
  for (const material of materials) {
    const { item, products } = material
    const needed = roundQuantity(item.quantity * pieces)
    let difference = needed - material.needed
    material.needed = needed
    const last = products.findLast(({ qty }) => qty) ?? products[0]
    const index = last ? products.indexOf(last) : 0
    for (const row of [...products.slice(index), ...products.slice(0, index).reverse()]) {
      const before = row.qty ?? 0
      row.qty = roundQuantity(Math.max(0, Math.min(before + difference, row.held)))
      difference += before - row.qty
    }
  }
}

/** `shown` holds the quantities from before the stock was loaded again: they stay, unless it doesn't hold them any more. */
export function materialsToUse(
  items: readonly BomItem[],
  pieces: number,
  stock: readonly Product[],
  warehouse: Pick<Warehouse, 'id'>,
  shown: readonly UsedMaterial[] = [],
) {
  const materials = items.map((item, index) => {
    const before = shown[index]
    const products = stock
      .filter(({ code }) => code === item.product.code)
      .map(product => {
        const held = availability(product, warehouse)
        return { product, held, qty: Math.min(held, before?.products.find(row => row.product.id === product.id)?.qty ?? 0) }
      })
    const material: UsedMaterial = { item, needed: 0, products }
    // What the stock no longer holds is taken from other products.
    material.needed = usedOf(material) + (before ? missingOf(before) : 0)
    return material
  })
  adaptQuantities(pieces, materials)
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
