import { expect, it } from 'vitest'
import { eachRow, type Normalise, normaliser } from './normalise'

interface Node {
  name: string
  parent: number | null
  notes?: string | null
  children: Node[]
}
const normaliseNode: Normalise<Node> = normaliser<Node>({ name: '', parent: null, children: [] }, { children: node => normaliseNode(node) })

it('fills in what a server leaves out or sends as null, at every depth', () => {
  const { results } = eachRow(normaliseNode)({
    results: [{ name: 'Plant', children: [{ name: 'Press', children: null }] }, { name: 'Office' }] as unknown as Node[],
  })
  expect(results).toEqual([
    { name: 'Plant', parent: null, children: [{ name: 'Press', parent: null, children: [] }] },
    { name: 'Office', parent: null, children: [] },
  ])
  // Records don't share their default lists.
  results[1]!.children.push(results[0]!)
  expect(results[0]!.children[0]!.children).toEqual([])
})

interface Order {
  summary: { price: { actual: number | null }; items: string[] }
  item: { id: number; name: string } | null
}
const normaliseOrder = normaliser<Order>({ summary: { price: { actual: null }, items: [] }, item: null })

it.each([
  [{}, { summary: { price: { actual: null }, items: [] }, item: null }],
  [
    { summary: { price: null }, item: { id: 1 } },
    { summary: { price: { actual: null }, items: [] }, item: { id: 1 } },
  ],
  [{ summary: { price: { actual: 7 } } }, { summary: { price: { actual: 7 }, items: [] }, item: null }],
])('completes the records within %j', (received, whole) => expect(normaliseOrder(received as unknown as Order)).toEqual(whole))
