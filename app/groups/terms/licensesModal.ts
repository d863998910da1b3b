/*
 * Shows the licences in the same read-only dialog as the contract, handing it the function that
 * loads them.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { t } from '@/core/texts/translationsService'
import { getLicenses } from './LicensesService'

export const open = () => openDialog(() => import('./NoticeDialog.vue'), { title: t('licenses'), load: getLicenses })
