import { openDialog } from '@/core/dialogs/dialogs'
import { getAuthResourcePath } from '@/core/restUtils'
import { get } from '@/core/server'
import { t } from '@/core/translationsService'

/** The notice of the open-source licences of the platform's components. */
const getLicenses = () => get<{ text: string }>(getAuthResourcePath('licenses'))

export const open = () => openDialog(() => import('./NoticeDialog.vue'), { title: t('licenses'), load: getLicenses })
