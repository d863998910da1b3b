import type { LineSensor, ProductionLine } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Assigns the sensors that count the pieces of a line; returns the saved ones. */
export const open = (line: Pick<ProductionLine, 'id' | 'name'>, sensors: readonly LineSensor[]) =>
  openDialog(() => import('./AssignLineSensorTypeDialog.vue'), { line, sensors })
