import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import type { Document } from '../dctx/records'
import type { StageId } from '../prd/records'
import type { OrderId, SubProductionId } from './records'
import { getProductionDocuments, getStageDocuments } from '../prd/ProductionService'
import { getOrderDocumentation } from './ProductionOrderService'

/** Whose documents they are. */
export type DocumentOwner =
  | { level: 'ORDER'; id: OrderId }
  | { level: 'SUB-PRODUCTION'; id: SubProductionId }
  | { level: 'STAGE'; id: SubProductionId; stageId: StageId }

/** What is attached to an order or a part of one. On the server sub-productions and their stages are those of productions. */
export function getDocuments(owner: DocumentOwner, page?: PageQuery): Promise<PageResult<Document>> {
  if (owner.level === 'ORDER') return getOrderDocumentation(owner.id, page)
  return owner.level === 'STAGE' ? getStageDocuments(owner.id, owner.stageId, page) : getProductionDocuments(owner.id, page)
}
