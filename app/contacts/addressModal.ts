import type { AddressId, ContactId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits an address of a contact, or creates one without `id`. `parentId` is the main contact of a sub-contact. */
export const edit = (contactId: ContactId, id?: AddressId, parentId?: ContactId) =>
  openDialog(() => import('./editor/AddressDialog.vue'), { contactId, id, parentId })
