import type { GroupVrkId, ItemId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

/** The users who hold roles on an item; `customerId` names the customer whose item it is. */
export const edit = (itemId: ItemId, customerId?: GroupVrkId | null) =>
  openDialog(() => import('./roles/ItemUsersDialog.vue'), { itemId, customerId })
