import type { ItemType } from '@/core/constants'
import type { Item } from '../records'
import type { TreeNode } from './useTree'
import { itemTypes } from '@/core/constants'

/** `CORE`: chooses the destination of a copied branch. `PRD` and `MNT`: filter the statistics of production and maintenance. */
export type FilterModule = 'CORE' | 'PRD' | 'MNT'

export interface FilterRules {
  module: FilterModule
  /** With `CORE`: `LINE` if the copied branch contains a line, otherwise `BUSINESS_UNIT` if it contains one. */
  externalItemType?: ItemType
  multiSelect?: boolean
}

const { generic, businessUnit, line } = itemTypes

/** Whether the branch contains lines or business units, which aren't allowed below a line. */
const isStructure = ({ module, externalItemType: type }: FilterRules) => module === 'CORE' && (type === line || type === businessUnit)

export const mayOpen = (item: Item, rules: FilterRules) => !(isStructure(rules) && item.type === line)

/**
 * Finds the nodes that are disabled or hidden. Calculated for the whole tree, since a line also disables all nodes
 * above it.
 */
export function findRestrictions(roots: readonly TreeNode[], rules: FilterRules) {
  const disabled = new Set<TreeNode>()
  const hidden = new Set<TreeNode>()

  /** Returns whether the branch contains a line. */
  function visitForPlacing(node: TreeNode, isInUnit: boolean): boolean {
    const { type } = node.item
    let leadsToLine = type === line
    for (const child of node.children ?? []) leadsToLine = visitForPlacing(child, isInUnit || type === businessUnit) || leadsToLine
    if (leadsToLine || (rules.externalItemType === line && type === generic && !isInUnit)) disabled.add(node)
    return leadsToLine
  }

  /** Production has no statistics for generic items: they are disabled, and hidden if there are no others below. Also hidden while this is unknown. */
  function visitForProduction(node: TreeNode) {
    node.children?.forEach(visitForProduction)
    if (node.item.type !== generic) return
    disabled.add(node)
    if (node.children ? node.children.every(child => hidden.has(child)) : node.item.leaf || node.isLoading) hidden.add(node)
  }

  if (isStructure(rules)) for (const node of roots) visitForPlacing(node, false)
  if (rules.module === 'PRD') roots.forEach(visitForProduction)
  return { disabled, hidden }
}

const has = (selection: readonly Item[], item: Item) => selection.some(({ id }) => id === item.id)

/** Returns the selection after a click on a node. For maintenance, this includes its children. */
export function toggled(selection: readonly Item[], { item, children }: TreeNode, { module, multiSelect }: FilterRules): Item[] {
  const along = module === 'MNT' ? [item, ...(children ?? []).map(child => child.item)] : [item]
  if (has(selection, item)) return selection.filter(selected => !has(along, selected))
  const kept = multiSelect ? selection : []
  return [...kept, ...along.filter(added => !has(kept, added))]
}

/** Finds the nodes whose names contain the text, with their parents and descendants. */
export function find(roots: readonly TreeNode[], text: string) {
  const wanted = text.toLowerCase()
  const found = new Set<TreeNode>()
  function visit(node: TreeNode, isBeneathMatch: boolean): boolean {
    const isMatch = isBeneathMatch || node.item.name.toLowerCase().includes(wanted)
    let isFound = isMatch
    if (node.children) for (const child of node.children) isFound = visit(child, isMatch) || isFound
    if (isFound) found.add(node)
    return isFound
  }
  for (const node of roots) visit(node, false)
  return found
}
