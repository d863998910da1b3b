import type { AddressId, ContactId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a point, a new one is added to the contact, or to the sub-contact of a parent. */
export const edit = (contactId: ContactId, id?: AddressId, parentId?: ContactId) =>
  openDialog(() => import('./editor/AddressDialog.vue'), { contactId, id, parentId })
