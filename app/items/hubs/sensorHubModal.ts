import type { SensorHub } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a hub, or creates one. */
export const edit = (hub?: SensorHub) => openDialog(() => import('./EditHubDialog.vue'), { hub })
