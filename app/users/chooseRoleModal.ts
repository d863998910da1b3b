import type { Role } from '@/core/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Asks in which of several fitting roles the user wants to enter a page. */
export const open = (roles: readonly Role[]) => openDialog(() => import('./ChooseRoleDialog.vue'), { roles })
