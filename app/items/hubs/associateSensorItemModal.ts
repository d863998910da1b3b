import type { SensorHub } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Binds the sensors of a hub to items; the answer holds all of them. */
export const open = (hub: SensorHub) => openDialog(() => import('./SensorItemsDialog.vue'), { hub })
