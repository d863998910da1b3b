import type { Role } from '@/core/records'
import type { StageCategory } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

export interface ProductionSettings {
  stageCategories: StageCategory[]
  /** Whose holders may start a production. */
  instantiationRoles: Role[]
}

export const open = (settings: ProductionSettings) => openDialog(() => import('./EditPrdSettingsDialog.vue'), { settings })
