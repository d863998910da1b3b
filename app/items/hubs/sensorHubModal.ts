import type { SensorHub } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a hub a new one is made. */
export const edit = (hub?: SensorHub) => openDialog(() => import('./EditHubDialog.vue'), { hub })
