import type { GroupVrkId, ItemId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the users with roles on an item; `customerId` is the customer who owns it. */
export const edit = (itemId: ItemId, customerId?: GroupVrkId | null) =>
  openDialog(() => import('./roles/ItemUsersDialog.vue'), { itemId, customerId })
