import type { SensorHub } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Assigns the sensors of a hub to items; resolves to all its sensors. */
export const open = (hub: SensorHub) => openDialog(() => import('./SensorItemsDialog.vue'), { hub })
