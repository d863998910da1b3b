import type { ItemId } from '@/core/ids'
import type { LineSensor } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the sampling speed of a sensor; true if it was saved. */
export const edit = (sensor: LineSensor, lineId?: ItemId) => openDialog(() => import('./PrdSamplingSpeedDialog.vue'), { sensor, lineId })
