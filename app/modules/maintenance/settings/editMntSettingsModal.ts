import type { Role } from '@/core/records'
import { openDialog } from '@/core/dialogs/dialogs'
import { getInstantiationRoles } from '../MntPlannedActivitesService'

export interface MaintenanceSettings {
  activityScheduleRoles: Role[]
}

export const read = async (): Promise<MaintenanceSettings> => ({ activityScheduleRoles: (await getInstantiationRoles()).results })
export const open = (settings: MaintenanceSettings) => openDialog(() => import('./EditMntSettingsDialog.vue'), { settings })
