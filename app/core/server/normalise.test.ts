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
