/*
 * Checks the address from which documents are read for each kind of owner. A stubbed `fetch`
 * answers with an empty page and records the address.
 */
import { expect, it, vi } from 'vitest'
import { type DocumentOwner, getDocuments } from './ProductionDocumentService'

it.each([
  [{ level: 'SUB-PRODUCTION', id: 30 }, 'vorkanta-production/v1/productionInstances/30/documents'],
  [{ level: 'STAGE', id: 30, stageId: 5 }, 'vorkanta-production/v1/productionInstances/30/stages/5/documents'],
  [{ level: 'ORDER', id: 12 }, 'vorkanta-production-order/v1/productionOrders/12/documents'],
])('reads the documents of %o', async (owner, address) => {
  const fetch = vi.fn<(address: string) => Promise<Response>>(() =>
    Promise.resolve(Response.json({ results: [], paginationInfo: { numResults: 0, numPages: 0, firstResult: 0, lastResult: 0 } })),
  )
  vi.stubGlobal('fetch', fetch)
  await getDocuments(owner as DocumentOwner, { pag: 2, lim: 10 })
  // Exactly one request may be sent. The paging parameters may come in either order, but nothing
  // may follow them.
  expect(fetch.mock.calls.map(([asked]) => asked)).toEqual([
    expect.stringMatching(new RegExp(`/${address}\\?(lim=10&pag=2|pag=2&lim=10)$`)),
  ])
})
