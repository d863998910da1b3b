import type { ItemId } from '@/core/ids'
import type { LineSensor } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Changes how often a sensor counts; answers whether it was saved. */
export const edit = (sensor: LineSensor, lineId?: ItemId) => openDialog(() => import('./PrdSamplingSpeedDialog.vue'), { sensor, lineId })
