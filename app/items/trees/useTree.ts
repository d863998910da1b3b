import type { WholeList } from '@/core/records'
import type { Item } from '../records'
import { computed, onScopeDispose, shallowRef, toRaw, triggerRef, watch } from 'vue'
import { reported } from '@/core/server/server'
import { askCurrent } from '@/core/server/upToDate'
import { limitConcurrency } from './limitConcurrency'

export interface TreeNode {
  item: Item
  parent: TreeNode | null
  /** Null until loaded. */
  children: TreeNode[] | null
  /** Total number of children on the server. */
  total: number
  /** Number of loaded pages. */
  pages: number
  /** Children were added or deleted, so the pages have shifted. */
  isShifted?: boolean
  isOpen: boolean
  /** Children are being loaded; not set for refreshes. */
  isLoading: boolean
  /** Identifies the latest request for children, to ignore answers to earlier ones. */
  request?: symbol
}

/** A visible row of the tree. */
export interface TreeRow {
  key: string
  node: TreeNode
  /** Starts from 1. */
  level: number
  /** Position among its siblings, starting from 1. */
  position: number
  size: number
  /** Undefined for a row without children. */
  isOpen?: boolean
  /** "Show others": placeholder for children that aren't loaded yet. */
  isMore?: boolean
}

export interface TreeRules {
  items: () => readonly Item[] | undefined
  /** The items contain their children; these branches are expanded. */
  isHierarchy?: boolean
  /** Loads the children of an item. */
  load?: (parent: Item, page: number) => Promise<WholeList<Item>>
  /** Default: all children at once. */
  pageSize?: number
  startsOpen?: (item: Item) => boolean
  /** Hides nodes with their descendants. */
  isShown?: (node: TreeNode) => boolean
  mayOpen?: (node: TreeNode) => boolean
}

export const isLeaf = ({ item, children, total }: TreeNode) => (children ? total === 0 : item.leaf)

/** Creates a node with the children that the item contains. */
export function branchOf(item: Item, parent: TreeNode | null = null): TreeNode {
  const node: TreeNode = { item, parent, children: null, total: 0, pages: 0, isOpen: false, isLoading: false }
  if (item.children?.length) {
    node.children = item.children.map(child => branchOf(child, node))
    node.total = node.children.length
    node.isOpen = true
  }
  return node
}

/**
 * State of a lazily loaded tree of items. For performance, the nodes aren't reactive, since there can be thousands of
 * them: call `changed` after changing one.
 */
export function useTree({ items, isHierarchy, load, pageSize, startsOpen, isShown, mayOpen }: TreeRules) {
  const roots = shallowRef<TreeNode[]>([])
  const changed = () => triggerRef(roots)
  const queue = limitConcurrency(6)
  onScopeDispose(queue.stop)

  function nodeOf(item: Item, parent: TreeNode | null): TreeNode {
    if (isHierarchy) return branchOf(item, parent)
    const node: TreeNode = { item, parent, children: null, total: 0, pages: 0, isOpen: false, isLoading: false }
    if (!item.leaf && startsOpen?.(item)) void open(node)
    return node
  }

  /** Creates the nodes for reloaded items. Existing ones are reused, to keep the focus and expanded branches, and their children are reloaded. */
  function updateNodes(former: readonly TreeNode[], records: readonly Item[], parent: TreeNode | null): TreeNode[] {
    const known = new Map(former.map(node => [node.item.id, node]))
    return records.map(item => {
      const node = known.get(item.id)
      if (node?.item === item) return node
      if (!node || isHierarchy) return nodeOf(item, parent)
      node.item = item
      if (node.children) void loadPages(node, 1, node.isLoading ? node.pages + 1 : node.pages)
      else if (!node.isLoading && !item.leaf && startsOpen?.(item)) void open(node)
      return node
    })
  }

  watch(
    () => items()?.map(item => toRaw(item)),
    (records = []) => (roots.value = updateNodes(roots.value, records, null)),
    { immediate: true },
  )

  function requestPages({ item }: TreeNode, first: number, last: number) {
    const pages = Array.from({ length: last - first + 1 }, (_, index) => first + index)
    return askCurrent(() => Promise.all(pages.map(page => queue.run(() => load!(item, page)))))
  }

  /** Loads a range of pages, and replaces their nodes. */
  async function loadPages(node: TreeNode, first: number, last: number) {
    if (!load) return
    const request = (node.request = Symbol())
    // Shows no spinner for a refresh.
    node.isLoading = last > node.pages
    changed()
    try {
      const answers = await requestPages(node, first, last)
      if (request !== node.request) return
      const found = updateNodes(
        node.children ?? [],
        answers.flatMap(answer => answer.results),
        node,
      )
      const kept = first > 1 ? (node.children ?? []) : []
      node.children = [...new Set([...kept, ...found])]
      node.pages = last
      if (first === 1) node.isShifted = false
      node.total = answers.at(-1)?.paginationInfo?.numResults ?? found.length
    } catch (error) {
      if (request !== node.request) return
      // Collapsed after a failure, so that expanding it tries again.
      if (!node.children) node.isOpen = false
      reported(error)
    } finally {
      if (request === node.request) {
        node.isLoading = false
        changed()
      }
    }
  }

  async function open(node: TreeNode) {
    node.isOpen = true
    if (!node.children && !node.isLoading) await loadPages(node, 1, 1)
    changed()
  }

  function close(node: TreeNode) {
    node.isOpen = false
    changed()
  }

  const lastPage = (node: TreeNode) => (pageSize ? Math.ceil(node.total / pageSize) : 1)

  /** Loads the next page. If other users have changed the list, there may be no further page though children are missing: then reloads all. */
  async function loadMore(node: TreeNode) {
    if (node.isLoading) return
    const next = node.pages + 1
    if (next <= lastPage(node)) await loadPages(node, node.isShifted ? 1 : next, next)
    else await loadPages(node, 1, lastPage(node))
  }

  /** Reloads the pages if there are more children. After a failure, `isShifted` makes `loadMore` reload them. */
  async function reload(node: TreeNode) {
    node.isShifted = true
    changed()
    if (node.children && node.total > node.children.length) await loadPages(node, 1, Math.max(1, node.pages))
  }

  /** Removes the node of a deleted item. */
  async function dropChild(parent: TreeNode, node: TreeNode) {
    parent.children = parent.children?.filter(child => child !== node) ?? null
    parent.total--
    parent.item.leaf = parent.total === 0
    await reload(parent)
  }

  /** Called after an item was created below `parent`. */
  async function addChild(parent: TreeNode) {
    parent.item.leaf = false
    parent.total++
    await reload(parent)
  }

  const shownOf = (nodes: TreeNode[]) => (isShown ? nodes.filter(isShown) : nodes)

  /** A node can't be expanded if all its children are hidden. */
  const canOpen = (node: TreeNode, shown: TreeNode[] | null) =>
    !isLeaf(node) && !(node.children?.length && !shown?.length) && (mayOpen?.(node) ?? true)

  function addRows(rows: TreeRow[], nodes: TreeNode[], level: number, parent?: TreeNode) {
    const hasMore = parent !== undefined && parent.total > (parent.children?.length ?? 0)
    const size = nodes.length + (hasMore ? 1 : 0)
    for (const [index, node] of nodes.entries()) {
      const children = node.children && shownOf(node.children)
      const isOpen = canOpen(node, children) ? node.isOpen : undefined
      rows.push({ key: String(node.item.id), node, level, position: index + 1, size, isOpen })
      if (isOpen && children) addRows(rows, children, level + 1, node)
    }
    if (hasMore) rows.push({ key: `more-${parent.item.id}`, node: parent, level, position: size, size, isMore: true })
  }

  const rows = computed(() => {
    const found: TreeRow[] = []
    addRows(found, shownOf(roots.value), 1)
    return found
  })

  const isLoading = computed(() => [...everyNode(roots.value)].some(node => node.isLoading))

  return { roots, rows, isLoading, changed, open, close, loadMore, addChild, dropChild }
}

export type Tree = ReturnType<typeof useTree>

/** All loaded nodes, parents before their children. */
export function* everyNode(nodes: readonly TreeNode[]): Generator<TreeNode> {
  for (const node of nodes) {
    yield node
    if (node.children) yield* everyNode(node.children)
  }
}
