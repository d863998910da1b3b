import type { AddressId, ContactId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a point, a new one is added to the contact. */
export const edit = (contactId: ContactId, id?: AddressId) => openDialog(() => import('./editor/AddressDialog.vue'), { contactId, id })
