import { openDialog } from '@/core/dialogs/dialogs'
import { t } from '@/core/texts/translationsService'
import { getLatestContract } from './ContractsService'

/** Asks the user to accept the terms of use; resolves to true if accepted, undefined if declined. */
export const open = () => openDialog(() => import('./ContractDialog.vue'), {})

export const openReadOnly = () => openDialog(() => import('./NoticeDialog.vue'), { title: t('contract'), load: getLatestContract })
