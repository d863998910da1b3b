import type { Id } from '@/core/ids'
import type { Note, NoteId, ProductionId, StageId } from '../../records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { postFor, putFor, remove } from '@/core/server/server'
import * as ProductionService from '../../ProductionService'

export type OrderId = Id<'production order'>

/** Whose note it is; on the server sub-productions and their stages are those of productions. */
export type NoteOwner =
  | { level: 'PRODUCTION' | 'SUB-PRODUCTION', id: ProductionId }
  | { level: 'STAGE', id: ProductionId, stageId: StageId }
  | { level: 'ORDER', id: OrderId }

const orderNotes = (rest = '') => getModuleResourcePath(modules.prc, `productionOrders/:prdInstanceId/notes${rest}`)

export function saveNote(owner: NoteOwner, note: Partial<Note>): Promise<Note> {
  if (owner.level === 'STAGE') return ProductionService.saveStageNote(owner.id, owner.stageId, note)
  if (owner.level !== 'ORDER') return ProductionService.saveNote(owner.id, note)
  return note.id
    ? putFor<Note>(orderNotes('/:id'), note, { prdInstanceId: owner.id, id: note.id })
    : postFor<Note>(orderNotes(), note, { prdInstanceId: owner.id })
}

export function deleteNote(owner: NoteOwner, id: NoteId): Promise<void> {
  if (owner.level === 'STAGE') return ProductionService.deleteStageNote(owner.id, owner.stageId, id)
  return owner.level === 'ORDER' ? remove(orderNotes('/:id'), { prdInstanceId: owner.id, id }) : ProductionService.deleteNote(owner.id, id)
}
