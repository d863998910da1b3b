import type { WarehouseType } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

export interface WarehouseSettings {
  warehouseTypes: WarehouseType[]
}

/** Changes `settings` in place whenever a type is saved or deleted. */
export const open = (settings: WarehouseSettings) => openDialog(() => import('./EditWrhSettingsDialog.vue'), { settings })
