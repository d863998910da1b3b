import type { ItemTree } from './itemTree.ts'
import type { Records } from '../records.ts'

/** The ids of all items that productions, orders, their templates or goods refer to, and of everything above them: none of these can be deleted. */
export function usedItems(
  { items, movements, orders, orderTemplates, productions, products, templates }: Records,
  tree: Pick<ItemTree, 'above'>,
): ReadonlySet<number> {
  const ids = new Set([
    ...[...productions, ...templates].flatMap(place => [place.rawMaterialsWarehouseId, place.manufacturedProductsWarehouseId]),
    ...[...productions].flatMap(({ lineId, earlierLines = [] }) => [lineId, ...earlierLines.map(earlier => earlier.lineId)]),
    ...[...templates, ...orderTemplates, ...orders].map(({ itemId }) => itemId),
    ...[...movements].flatMap(({ sourceId, destinationId }) => [sourceId, destinationId]),
    ...[...products].flatMap(({ stock }) => [...stock.keys()]),
  ])
  // Some ids of movements are those of contacts.
  return new Set([...ids].flatMap(id => items.find(id) ?? []).flatMap(item => [item, ...tree.above(item)].map(({ id }) => id)))
}
