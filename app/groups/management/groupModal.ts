import type { Group } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a group, or creates one. */
export const edit = (group?: Group) => openDialog(() => import('./EditGroupDialog.vue'), { group })
