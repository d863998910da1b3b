import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import type { Document } from '../dctx/records'
import type { StageId } from '../prd/records'
import type { OrderId, SubProductionId } from './records'
import { getProductionDocuments, getStageDocuments } from '../prd/ProductionService'
import { getOrderDocumentation } from './ProductionOrderService'

/** What the documents belong to. */
export type DocumentOwner =
  | { level: 'ORDER'; id: OrderId }
  | { level: 'SUB-PRODUCTION'; id: SubProductionId }
  | { level: 'STAGE'; id: SubProductionId; stageId: StageId }

/** The documents of an order, a sub-production or a stage. The server stores the latter two with those of productions. */
export function getDocuments(owner: DocumentOwner, page?: PageQuery): Promise<PageResult<Document>> {
  if (owner.level === 'ORDER') return getOrderDocumentation(owner.id, page)
  return owner.level === 'STAGE' ? getStageDocuments(owner.id, owner.stageId, page) : getProductionDocuments(owner.id, page)
}
