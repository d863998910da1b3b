import type { NoteOwner } from '../prd/shared/notes/NoteService'
import type { OrderId } from './records'
import { deleteOrderNote, getOrderNotes, saveOrderNote } from './ProductionOrderService'

/** For orders. The notes of sub-productions and stages are in `NoteService`. */
export const orderNotes = (id: OrderId): NoteOwner => ({
  getNotes: page => getOrderNotes(id, page),
  saveNote: note => saveOrderNote(id, note),
  deleteNote: noteId => deleteOrderNote(id, noteId),
})
