import type { GroupVrkId, ItemId } from '@/core/ids'
import type { Item } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits an item, or makes a new one under a parent or at the top; `customerId` names the customer whose item it is. */
export const edit = (item?: Pick<Item, 'id'> | null, parentId?: ItemId | null, customerId?: GroupVrkId | null) =>
  openDialog(() => import('./editor/ItemEditor.vue'), { id: item?.id, parentId, customerId })
