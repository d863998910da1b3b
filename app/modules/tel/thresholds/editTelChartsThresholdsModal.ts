import type { TelemetryProperty } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Whether the thresholds of a property were saved. */
export const open = (property: Pick<TelemetryProperty, 'id' | 'name'>) =>
  openDialog(() => import('./EditThresholdsDialog.vue'), { property })
