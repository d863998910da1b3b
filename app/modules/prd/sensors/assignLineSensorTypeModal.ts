import type { LineSensor, ProductionLine } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Chooses what counts the pieces of a line; answers its sensors as they were saved. */
export const open = (line: Pick<ProductionLine, 'id' | 'name'>, sensors: readonly LineSensor[]) =>
  openDialog(() => import('./AssignLineSensorTypeDialog.vue'), { line, sensors })
