/*
 * Tests the rules of the filter tree on small trees written as nested tuples: which nodes are
 * disabled or hidden, what a click selects and what a search finds. `nodeOf` turns the sketches
 * into nodes linked to their parents. The roots are shared by the tests, which works because the
 * rules return new sets and arrays and leave the nodes alone.
 */
import type { ItemType } from '@/core/constants'
import type { Item } from '../records'
import type { TreeNode } from './useTree'
import { describe, expect, test } from 'vitest'
import { type FilterRules, find, findRestrictions, toggled } from './filterRules'

type Sketch = [name: string, type: ItemType, ...children: Sketch[]]

function nodeOf([name, type, ...children]: Sketch, parent: TreeNode | null = null): TreeNode {
  // An item without children is a leaf, unless its name ends with `…`: this marks one whose
  // children aren't loaded.
  const item = { id: name, name, type, leaf: !children.length && !name.endsWith('…') } as unknown as Item
  const node: TreeNode = { item, parent, children: null, total: children.length, pages: 1, isOpen: true, isLoading: false }
  // The node has to exist first, as its children refer to it as their parent. For leaves,
  // `children` stays null, just as for nodes that aren't loaded.
  if (children.length) node.children = children.map(child => nodeOf(child, node))
  return node
}

/**
 * The hall leads to a line and the office doesn't; the canteen is a generic branch, but within a
 * business unit.
 */
const plant = nodeOf([
  'plant',
  'BUSINESS_UNIT',
  ['hall', 'BUSINESS_UNIT', ['press line', 'LINE', ['press', 'GENERIC']], ['bench', 'GENERIC']],
  ['office', 'BUSINESS_UNIT', ['desk', 'GENERIC']],
  ['store', 'WAREHOUSE'],
  ['canteen', 'GENERIC', ['oven', 'GENERIC']],
])
/**
 * Generic items outside any business unit, with a line below the shed and none below the fence.
 */
const yard = nodeOf(['yard', 'GENERIC', ['shed', 'GENERIC', ['spare line', 'LINE']], ['fence', 'GENERIC']])
const attic = nodeOf(['attic…', 'GENERIC'])
const roots = [plant, yard, attic]
/**
 * Sorted, so the expected names have to be written in alphabetical order.
 */
const names = (nodes: Iterable<TreeNode>) => [...nodes].map(node => node.item.name).sort()

describe('selectable items', () => {
  // The lines and all nodes above them. `press` is below a line and isn't disabled itself;
  // `mayOpen` keeps the line above it closed.
  const everythingAboveLines = ['hall', 'plant', 'press line', 'shed', 'spare line', 'yard']
  // For a line, `fence` and `attic…` are disabled because they are generic with no business unit
  // above, whereas `canteen` is below the plant and stays free. In production, `shed` and `yard`
  // are disabled as generic items but remain visible, since they lead to `spare line`.
  test.each<[string, FilterRules, { disabled: string[]; hidden: string[] }]>([
    ['a branch of machines goes anywhere', { module: 'CORE', externalItemType: 'GENERIC' }, { disabled: [], hidden: [] }],
    [
      'a business unit keeps away from lines',
      { module: 'CORE', externalItemType: 'BUSINESS_UNIT' },
      { disabled: everythingAboveLines, hidden: [] },
    ],
    [
      'a line also needs a business unit above',
      { module: 'CORE', externalItemType: 'LINE' },
      { disabled: ['attic…', 'fence', ...everythingAboveLines], hidden: [] },
    ],
    [
      'production leaves out branches of machines only',
      { module: 'PRD' },
      {
        disabled: ['attic…', 'bench', 'canteen', 'desk', 'fence', 'oven', 'press', 'shed', 'yard'],
        hidden: ['bench', 'canteen', 'desk', 'fence', 'oven', 'press'],
      },
    ],
    ['maintenance takes everything', { module: 'MNT' }, { disabled: [], hidden: [] }],
  ])('%s', (_, rules, { disabled, hidden }) => {
    const restrictions = findRestrictions(roots, rules)
    expect(names(restrictions.disabled)).toEqual(disabled)
    expect(names(restrictions.hidden)).toEqual(hidden)
  })
})

test("production shows no branch that may go again, but one that couldn't be loaded", () => {
  // Only `isLoading` differs between the two copies. With `children` null and no leaf, it alone
  // decides: 1 node is hidden during loading, 0 afterwards.
  const hiddenWhile = (isLoading: boolean) => findRestrictions([{ ...attic, isLoading }], { module: 'PRD' }).hidden.size
  expect([hiddenWhile(true), hiddenWhile(false)]).toEqual([1, 0])
})

describe('a click', () => {
  // Destructured in the order of the sketch; the canteen is left out.
  const [hall, office, store] = plant.children!
  const selected = (...nodes: TreeNode[]) => nodes.map(node => node.item)
  // For maintenance, a click on the hall adds `press line` and `bench` but not `press`, which is
  // one level deeper. Without `multiSelect`, the store is dropped when the hall is added, yet it
  // stays when the hall is taken away, because removal filters out only the hall and its children.
  test.each<[string, Item[], TreeNode, FilterRules, string[]]>([
    ['replaces the only choice', selected(office!), store!, { module: 'PRD' }, ['store']],
    ['takes the only choice back', selected(store!), store!, { module: 'PRD' }, []],
    ['adds to several', selected(office!), store!, { module: 'PRD', multiSelect: true }, ['office', 'store']],
    ['takes one of several away', selected(office!, store!), office!, { module: 'PRD', multiSelect: true }, ['store']],
    ['takes along what is directly beneath, for maintenance', selected(store!), hall!, { module: 'MNT' }, ['hall', 'press line', 'bench']],
    ['takes that away again, and nothing else', selected(store!, hall!, ...hall!.children!), hall!, { module: 'MNT' }, ['store']],
  ])('%s', (_, selection, node, rules, expected) => {
    // Not sorted here: what is kept comes first, then the clicked item, then its children.
    expect(toggled(selection, node, rules).map(item => item.name)).toEqual(expected)
  })
})

// Case is ignored and part of a name is enough. `LINE` matches `press line` and `spare line`;
// `hall`, `plant`, `shed` and `yard` come along as parents and `press` as a descendant, but
// `bench`, a mere sibling, doesn't.
test.each([
  ['LINE', ['hall', 'plant', 'press', 'press line', 'shed', 'spare line', 'yard']],
  ['canteen', ['canteen', 'oven', 'plant']],
  ['nothing', []],
])('finds "%s" with its parents and descendants', (text, expected) => {
  expect(names(find(roots, text))).toEqual(expected)
})
