import type { GroupVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** The items on which a user holds roles. */
export const show = ({ vrkId }: Pick<User, 'vrkId'>) => openDialog(() => import('./roles/UserItemsDialog.vue'), { vrkId }).then(() => {})

/** Changes them; `customerId` names the customer on whose items, `newRoles` are those that the user has just been given. */
export const edit = ({ vrkId }: Pick<User, 'vrkId'>, customerId?: GroupVrkId | null, newRoles?: Role[] | null) =>
  openDialog(() => import('./roles/UserItemsEditor.vue'), { vrkId, customerId, newRoles })
