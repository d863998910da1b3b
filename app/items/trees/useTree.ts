import type { WholeList } from '@/core/records'
import type { Item } from '../records'
import { computed, onScopeDispose, shallowRef, toRaw, triggerRef, watch } from 'vue'
import { reported } from '@/core/server/server'
import { answeredWrites } from '@/core/server/upToDate'
import { atMost } from './atMost'

export interface TreeNode {
  item: Item
  parent: TreeNode | null
  /** Nothing while they aren't loaded. */
  children: TreeNode[] | null
  /** How many children the server has. */
  total: number
  /** How many pages of them are loaded. */
  pages: number
  /** Some child has come or gone since, which has moved the others from page to page. */
  isShifted?: boolean
  isOpen: boolean
  /** The user waits for children. */
  isLoading: boolean
  /** The newest question for children, whose answer alone counts. */
  question?: symbol
}

/** What the tree shows on one line. */
export interface TreeRow {
  key: string
  node: TreeNode
  /** From 1. */
  level: number
  /** Among its siblings, from 1. */
  position: number
  size: number
  /** Nothing for a row without children. */
  isOpen?: boolean
  /** Stands for the node's children that aren't loaded yet. */
  isMore?: boolean
}

export interface TreeRules {
  items: () => readonly Item[] | undefined
  /** The items bring their children along, as far as the server thought of use; such a branch comes open. */
  isHierarchy?: boolean
  /** Brings the children of an item that doesn't bring them itself. */
  load?: (parent: Item, page: number) => Promise<WholeList<Item>>
  /** Children come by so many; without it all of them at once. */
  pageSize?: number
  startsOpen?: (item: Item) => boolean
  /** Leaves out nodes with everything beneath them. */
  isShown?: (node: TreeNode) => boolean
  mayOpen?: (node: TreeNode) => boolean
}

export const isLeaf = ({ item, children, total }: TreeNode) => (children ? total === 0 : item.leaf)

/** An item with the children that it brings along. */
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
 * One tree of items with what is loaded of it. The nodes themselves are plain records, since watching thousands of them costs more
 * than drawing the few on the screen: whoever changes one calls `changed`.
 */
export function useTree({ items, isHierarchy, load, pageSize, startsOpen, isShown, mayOpen }: TreeRules) {
  const roots = shallowRef<TreeNode[]>([])
  const changed = () => triggerRef(roots)
  const queue = atMost(6)
  onScopeDispose(queue.stop)

  function nodeOf(item: Item, parent: TreeNode | null): TreeNode {
    if (isHierarchy) return branchOf(item, parent)
    const node: TreeNode = { item, parent, children: null, total: 0, pages: 0, isOpen: false, isLoading: false }
    if (!item.leaf && startsOpen?.(item)) void open(node)
    return node
  }

  /** An item that is still there keeps its node, so that the keyboard stays where it was; its branch is asked for anew. */
  function renewed(former: readonly TreeNode[], records: readonly Item[], parent: TreeNode | null): TreeNode[] {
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
    (records = []) => (roots.value = renewed(roots.value, records, null)),
    { immediate: true },
  )

  /** Asks again if something was saved meanwhile, since the answers may lack it. */
  async function askPages({ item }: TreeNode, first: number, last: number) {
    const pages = Array.from({ length: last - first + 1 }, (_, index) => first + index)
    for (;;) {
      const before = answeredWrites()
      const answers = await Promise.all(pages.map(page => queue.run(() => load!(item, page))))
      if (before === answeredWrites()) return answers
    }
  }

  /** Loads a span of pages; what was held of them is replaced. */
  async function loadPages(node: TreeNode, first: number, last: number) {
    if (!load) return
    const question = (node.question = Symbol())
    // What is only refreshed stays as it is meanwhile.
    node.isLoading = last > node.pages
    changed()
    try {
      const answers = await askPages(node, first, last)
      if (question !== node.question) return
      const found = renewed(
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
      if (question !== node.question) return
      // Still not loaded: opening it tries again.
      if (!node.children) node.isOpen = false
      reported(error)
    } finally {
      if (question === node.question) {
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

  /** Where others have changed the list meanwhile, the pages may be used up before the children are. */
  async function loadMore(node: TreeNode) {
    if (node.isLoading) return
    const next = node.pages + 1
    if (next <= lastPage(node)) await loadPages(node, node.isShifted ? 1 : next, next)
    else await loadPages(node, 1, lastPage(node))
  }

  /** Loads the pages held so far again, where there are more; should that fail, the next ones bring them along. */
  async function reload(node: TreeNode) {
    node.isShifted = true
    changed()
    if (node.children && node.total > node.children.length) await loadPages(node, 1, Math.max(1, node.pages))
  }

  /** Takes a deleted child away; the pages of the others have shifted by it. */
  async function dropChild(parent: TreeNode, node: TreeNode) {
    parent.children = parent.children?.filter(child => child !== node) ?? null
    parent.total--
    parent.item.leaf = parent.total === 0
    await reload(parent)
  }

  /** A new item has come beneath another one. */
  async function addChild(parent: TreeNode) {
    parent.item.leaf = false
    parent.total++
    await reload(parent)
  }

  const shownOf = (nodes: TreeNode[]) => (isShown ? nodes.filter(isShown) : nodes)

  /** Where all children are left out, there is nothing to open. */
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

/** Every loaded node, parents before their children. */
export function* everyNode(nodes: readonly TreeNode[]): Generator<TreeNode> {
  for (const node of nodes) {
    yield node
    if (node.children) yield* everyNode(node.children)
  }
}
