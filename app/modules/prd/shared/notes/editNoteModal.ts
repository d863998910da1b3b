import type { Note } from '../../records'
import type { NoteOwner } from './NoteService'
import { openDialog } from '@/core/dialogs/dialogs'

/** Writes a note, or changes the given one; gives it as the server has saved it. */
export const open = (owner: NoteOwner, note?: Note) => openDialog(() => import('./EditNoteDialog.vue'), { owner, note })
