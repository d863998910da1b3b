import type { Group } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a group a new one is made. */
export const edit = (group?: Group) => openDialog(() => import('./EditGroupDialog.vue'), { group })
