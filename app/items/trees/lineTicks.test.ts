/*
 * Takes one SKU through adding a single line, adding all lines of a plant and removing those of
 * the hall, with a look at its associations and tick in between. The steps build on each other,
 * since `associate` changes the SKU it is given.
 */
import type { Item, Sku } from '../records'
import type { TreeNode } from './useTree'
import { expect, test } from 'vitest'
import { associate, linesIn, tickOf } from './lineTicks'

const nodeOf = (name: string, type: string, children: TreeNode[] = []) =>
  ({
    item: { id: name, name, type } as unknown as Item,
    parent: null,
    children,
    total: children.length,
    pages: 0,
    isOpen: true,
    isLoading: false,
  }) satisfies TreeNode

const plant = nodeOf('plant', 'BUSINESS_UNIT', [
  nodeOf('hall', 'BUSINESS_UNIT', [nodeOf('press', 'LINE'), nodeOf('lathe', 'LINE')]),
  nodeOf('paint', 'LINE'),
])
/**
 * Holds `press`, `lathe` and `paint`; the test relies on `press` coming first.
 */
const lines = linesIn([plant])

test('lines are added with the values of the SKU, and all of a branch at once', () => {
  const sku = { theoreticalSpeed: 12, targetSpeed: 10, conversionFactor: 2, lineAssociations: [] } as unknown as Sku
  associate(sku, [lines[0]!], true)
  expect(sku.lineAssociations).toEqual([{ line: lines[0]!.item, theoreticalSpeed: 12, targetSpeed: 10, conversionFactor: 2 }])
  expect(tickOf(sku, lines)).toBe('mixed')

  // A value of its own shows that adding `press` again keeps its association: it stays at 7, while
  // the new lines start with 10.
  sku.lineAssociations[0]!.targetSpeed = 7
  associate(sku, lines, true)
  expect(sku.lineAssociations.map(({ line, targetSpeed }) => [line.name, targetSpeed])).toEqual([
    ['press', 7],
    ['lathe', 10],
    ['paint', 10],
  ])
  expect(tickOf(sku, lines)).toBe('on')

  // Covers only the hall with `press` and `lathe`, so `paint` remains.
  associate(sku, linesIn(plant.children.slice(0, 1)), false)
  expect(sku.lineAssociations.map(({ line }) => line.name)).toEqual(['paint'])
})
