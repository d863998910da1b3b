import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import type { NoteOwner } from './shared/notes/NoteService'
import { getOrderDocumentation } from '../prc/ProductionOrderService'
import { getProductionDocuments, getStageDocuments } from './ProductionService'

/** What is attached to a production, an order or a part of one: to whatever can have notes. */
export function getDocuments(owner: NoteOwner, page?: PageQuery): Promise<PageResult<unknown>> {
  if (owner.level === 'ORDER') return getOrderDocumentation(owner.id, page)
  return owner.level === 'STAGE' ? getStageDocuments(owner.id, owner.stageId, page) : getProductionDocuments(owner.id, page)
}
