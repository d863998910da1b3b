import { attachedDocuments } from '../documents/attachedDocuments.ts'
import { orderRights } from '../orders/orderRights.ts'
import type { Service } from '../server.ts'

/** Saves the documents attached to orders, their parts and stages. */
export const orderDocuments: Service = ({ at, records }) => {
  const { put } = at('vorkanta-production-order')
  const { productions } = records
  const rights = orderRights(records)
  const documents = attachedDocuments(records)

  put('productionOrders/:id/documents', call => {
    const order = rights.orderAt(call)
    rights.requireOpen(productions.find(order.subProductionIds[0]))
    return documents.save(call, order.id)
  })
  put('subProductions/:id/documents', call => {
    const run = rights.partAt(call)
    rights.requireOpen(run)
    return documents.save(call, run.id)
  })
  put('subProductions/:instanceId/stages/:stageId/documents', call => {
    const run = rights.partAt(call, call.params.instanceId)
    rights.requireOpen(run)
    return documents.save(call, rights.stageIn(run, call.params.stageId).id)
  })
}
