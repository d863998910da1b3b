import type { ContactId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (id?: ContactId, parentId?: ContactId) => openDialog(() => import('./editor/ContactDialog.vue'), { id, parentId })

/** Without an id, a new contact is created; also for sub-contacts. */
export const edit = (id?: ContactId) => open(id)
export const editSubContact = (contactId: ContactId, id?: ContactId) => open(id, contactId)
