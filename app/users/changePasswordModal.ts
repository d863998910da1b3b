import type { User } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Sets the password of another user, or changes one's own when none is given. */
export const open = (user?: User) => openDialog(() => import('./editor/PasswordDialog.vue'), { user })
