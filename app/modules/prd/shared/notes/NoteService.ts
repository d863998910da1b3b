import type { OrderId } from '../../../prc/records'
import type { Note, NoteId, ProductionId, StageId } from '../../records'
import { deleteOrderNote, saveOrderNote } from '../../../prc/ProductionOrderService'
import * as ProductionService from '../../ProductionService'

/** Whose note it is; on the server sub-productions and their stages are those of productions. */
export type NoteOwner =
  | { level: 'PRODUCTION' | 'SUB-PRODUCTION', id: ProductionId }
  | { level: 'STAGE', id: ProductionId, stageId: StageId }
  | { level: 'ORDER', id: OrderId }

export function saveNote(owner: NoteOwner, note: Partial<Note>): Promise<Note> {
  if (owner.level === 'STAGE') return ProductionService.saveStageNote(owner.id, owner.stageId, note)
  return owner.level === 'ORDER' ? saveOrderNote(owner.id, note) : ProductionService.saveNote(owner.id, note)
}

export function deleteNote(owner: NoteOwner, id: NoteId): Promise<void> {
  if (owner.level === 'STAGE') return ProductionService.deleteStageNote(owner.id, owner.stageId, id)
  return owner.level === 'ORDER' ? deleteOrderNote(owner.id, id) : ProductionService.deleteNote(owner.id, id)
}
