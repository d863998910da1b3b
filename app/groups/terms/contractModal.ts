import { openDialog } from '@/core/dialogs/dialogs'
import { t } from '@/core/texts/translationsService'
import { getLatestContract } from './ContractsService'

/** Asks for the group's acceptance; true once it is recorded, nothing when it was declined. */
export const open = () => openDialog(() => import('./ContractDialog.vue'), {})

export const openReadOnly = () => openDialog(() => import('./NoticeDialog.vue'), { title: t('contract'), load: getLatestContract })
