import type { TelemetryProperty } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the thresholds of a property; resolves to true if they were saved. */
export const open = (property: Pick<TelemetryProperty, 'id' | 'name'>) =>
  openDialog(() => import('./EditThresholdsDialog.vue'), { property })
