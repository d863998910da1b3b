import type { User } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Sets the password of another user, or changes the signed-in user's own. */
export const open = (user?: User) => openDialog(() => import('./editor/PasswordDialog.vue'), { user })
