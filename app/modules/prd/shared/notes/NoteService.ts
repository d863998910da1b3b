/*
 * Lets the same note views work for productions and stages. Each function binds the ids of its
 * record to the requests of `ProductionService`, so whoever gets a `NoteOwner` handles notes
 * without knowing where they belong.
 */
import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import type { Note, NoteId, ProductionId, StageId } from '../../records'
import * as ProductionService from '../../ProductionService'

/** Loads and saves the notes of a production, a stage or an order. */
export interface NoteOwner {
  getNotes: (page?: PageQuery) => Promise<PageResult<Note>>
  /**
   * Partial, so that a new note without an id fits too.
   */
  saveNote: (note: Partial<Note>) => Promise<Note>
  deleteNote: (id: NoteId) => Promise<void>
}

/** Works for sub-productions too. */
export const productionNotes = (id: ProductionId): NoteOwner => ({
  getNotes: page => ProductionService.getNotes(id, page),
  saveNote: note => ProductionService.saveNote(id, note),
  deleteNote: noteId => ProductionService.deleteNote(id, noteId),
})

/**
 * Stage requests need the id of the production as well.
 */
export const stageNotes = (id: ProductionId, stageId: StageId): NoteOwner => ({
  getNotes: page => ProductionService.getStageNotes(id, stageId, page),
  saveNote: note => ProductionService.saveStageNote(id, stageId, note),
  deleteNote: noteId => ProductionService.deleteStageNote(id, stageId, noteId),
})
