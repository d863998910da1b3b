import type { ItemType } from '@/core/constants'
import type { Item } from '../records'
import type { TreeNode } from './useTree'
import { itemTypes } from '@/core/constants'

/** `CORE` picks the destination of a branch, `PRD` what production counts, `MNT` what maintenance counts. */
export type FilterModule = 'CORE' | 'PRD' | 'MNT'

export interface FilterRules {
  module: FilterModule
  /** With `CORE`, the kind of branch to be placed: a line when it holds one, else a business unit when it holds one. */
  externalItemType?: ItemType
  multiSelect?: boolean
}

const { generic, businessUnit, line } = itemTypes

/** A line or a business unit can't stand beneath a line. */
const isStructure = ({ module, externalItemType: type }: FilterRules) => module === 'CORE' && (type === line || type === businessUnit)

export const mayOpen = (item: Item, rules: FilterRules) => !(isStructure(rules) && item.type === line)

/**
 * Which of the loaded nodes can't be ticked, and which aren't shown at all. It is worked out over the whole tree,
 * since a line found anywhere bars everything above it.
 */
export function judge(roots: readonly TreeNode[], rules: FilterRules) {
  const barred = new Set<TreeNode>()
  const hidden = new Set<TreeNode>()

  /** Whether the node is a line or leads to one. */
  function visitForPlacing(node: TreeNode, isInUnit: boolean): boolean {
    const { type } = node.item
    let leadsToLine = type === line
    for (const child of node.children ?? []) leadsToLine = visitForPlacing(child, isInUnit || type === businessUnit) || leadsToLine
    if (leadsToLine || (rules.externalItemType === line && type === generic && !isInUnit)) barred.add(node)
    return leadsToLine
  }

  /** Production has nothing to count in a generic item, nor in a branch of nothing else. While one can't tell, it isn't shown. */
  function visitForProduction(node: TreeNode) {
    node.children?.forEach(visitForProduction)
    if (node.item.type !== generic) return
    barred.add(node)
    if (node.children ? node.children.every(child => hidden.has(child)) : node.item.leaf || node.isLoading) hidden.add(node)
  }

  if (isStructure(rules)) for (const node of roots) visitForPlacing(node, false)
  if (rules.module === 'PRD') roots.forEach(visitForProduction)
  return { barred, hidden }
}

const has = (selection: readonly Item[], item: Item) => selection.some(({ id }) => id === item.id)

/** The selection after a click on a node. Maintenance takes the items directly beneath along. */
export function toggled(selection: readonly Item[], { item, children }: TreeNode, { module, multiSelect }: FilterRules): Item[] {
  const along = module === 'MNT' ? [item, ...(children ?? []).map(child => child.item)] : [item]
  if (has(selection, item)) return selection.filter(selected => !has(along, selected))
  const kept = multiSelect ? selection : []
  return [...kept, ...along.filter(added => !has(kept, added))]
}

/** The nodes that a text finds, with what leads to them and what is beneath them. */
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
