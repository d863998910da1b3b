import type { GroupVrkId, ItemId } from '@/core/ids'
import type { Item } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits an item, or creates one below a parent or as a root item; `customerId` is the customer who owns it. */
export const edit = (item?: Pick<Item, 'id'> | null, parentId?: ItemId | null, customerId?: GroupVrkId | null) =>
  openDialog(() => import('./editor/ItemEditor.vue'), { id: item?.id, parentId, customerId })
