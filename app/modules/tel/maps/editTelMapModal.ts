import type { MapId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a map, or creates one; returns the saved map. */
export const open = (id?: MapId) => openDialog(() => import('./EditMapDialog.vue'), { id })
