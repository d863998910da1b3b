/*
 * Opens the same dialog for new and existing notes; only `edit` passes a note. The dialog's
 * component is loaded on demand.
 */
import type { Note } from '../../records'
import type { NoteOwner } from './NoteService'
import { openDialog } from '@/core/dialogs/dialogs'

/** Both functions return the saved note. */
export const add = (owner: NoteOwner) => openDialog(() => import('./EditNoteDialog.vue'), { owner })
export const edit = (owner: NoteOwner, note: Note) => openDialog(() => import('./EditNoteDialog.vue'), { owner, note })
