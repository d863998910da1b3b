import type { GroupVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Shows the items on which a user has roles. */
export const show = ({ vrkId }: Pick<User, 'vrkId'>) => openDialog(() => import('./roles/UserItemsDialog.vue'), { vrkId }).then(() => {})

/** Edits a user's roles on items, optionally on those of a customer. `newRoles` were just assigned to the user. */
export const edit = ({ vrkId }: Pick<User, 'vrkId'>, customerId?: GroupVrkId | null, newRoles?: Role[] | null) =>
  openDialog(() => import('./roles/UserItemsEditor.vue'), { vrkId, customerId, newRoles })
