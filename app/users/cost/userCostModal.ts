/*
 * Opens the cost dialog for one user, loading its component on demand.
 */
import type { User } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

export const edit = (user: User) => openDialog(() => import('./UserCostDialog.vue'), { user })
