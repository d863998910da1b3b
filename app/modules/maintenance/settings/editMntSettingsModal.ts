import type { Role } from '@/core/records'
import { openDialog } from '@/core/dialogs/dialogs'

export interface MaintenanceSettings {
  activityScheduleRoles: Role[]
}

export const open = (settings: MaintenanceSettings) => openDialog(() => import('./EditMntSettingsDialog.vue'), { settings })
