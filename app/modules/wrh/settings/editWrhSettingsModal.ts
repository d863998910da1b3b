import type { WarehouseType } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

export interface WarehouseSettings {
  warehouseTypes: WarehouseType[]
}

/** Works on the given record: it changes with each type that is saved or deleted, while the dialog is still open. */
export const open = (settings: WarehouseSettings) => openDialog(() => import('./EditWrhSettingsDialog.vue'), { settings })
