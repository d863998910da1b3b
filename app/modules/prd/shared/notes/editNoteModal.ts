import type { Note } from '../../records'
import type { NoteOwner } from './NoteService'
import { openDialog } from '@/core/dialogs/dialogs'

/** Each gives the note as the server has saved it. */
export const add = (owner: NoteOwner) => openDialog(() => import('./EditNoteDialog.vue'), { owner })
export const edit = (owner: NoteOwner, note: Note) => openDialog(() => import('./EditNoteDialog.vue'), { owner, note })
