/*
 * Connects ticks in the tree with the `lineAssociations` of a SKU. Lines are gathered from whole
 * branches, a common tick is worked out for them, and `associate` adds or removes them together.
 * The SKU holds all the state; lines are matched by item id.
 */
import type { Sku } from '../records'
import type { Tick } from './TickMark.vue'
import type { TreeNode } from './useTree'
import { itemTypes } from '@/core/constants'
import { everyNode } from './useTree'

export const isLine = ({ item }: TreeNode) => item.type === itemTypes.line

export const linesIn = (nodes: readonly TreeNode[]) => [...everyNode(nodes)].filter(isLine)

const makes = ({ lineAssociations }: Pick<Sku, 'lineAssociations'>, { item }: TreeNode) =>
  lineAssociations.some(({ line }) => line.id === item.id)

export function tickOf(sku: Sku, lines: readonly TreeNode[]): Tick {
  const ticked = lines.filter(line => makes(sku, line)).length
  // Zero is tested first, so a branch without lines is `off`, not `on`; 1 of 3 lines gives
  // `mixed`.
  return ticked === 0 ? 'off' : ticked === lines.length ? 'on' : 'mixed'
}

/** Adds or removes lines of a SKU. New ones start with the values of the SKU. */
export function associate(sku: Sku, lines: readonly TreeNode[], wanted: boolean) {
  const { theoreticalSpeed, targetSpeed, conversionFactor } = sku
  const ids = new Set(lines.map(({ item }) => item.id))
  // Lines already associated are left out, so they keep their own values.
  const added = lines
    .filter(line => !makes(sku, line))
    .map(({ item }) => ({ line: { ...item }, theoreticalSpeed, targetSpeed, conversionFactor }))
  sku.lineAssociations = wanted ? [...sku.lineAssociations, ...added] : sku.lineAssociations.filter(({ line }) => !ids.has(line.id))
}
