import type { Customer } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a customer, or creates one. */
export const edit = (customer?: Customer) => openDialog(() => import('./EditCustomerDialog.vue'), { customer })
