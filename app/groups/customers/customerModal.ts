import type { Customer } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a customer a new one is made. */
export const edit = (customer?: Customer) => openDialog(() => import('./EditCustomerDialog.vue'), { customer })
