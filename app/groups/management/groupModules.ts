import type { Group } from '@/core/organisation/records'
import { modulesCodes } from '@/core/constants'

/** Modules that can be enabled for a group. PRC is enabled together with PRD. */
export const groupModules = modulesCodes.filter(code => code !== 'PRC').sort()
type GroupModule = (typeof groupModules)[number]

type Switches = Pick<Group, 'modules'> & Partial<Pick<Group, 'internalMaintenanceService' | 'serviceSupplier'>>

/** Enables or disables a module of an edited group. */
export function toggleModule(group: Switches, code: GroupModule) {
  if (!group.modules[code]) {
    group.modules[code] = {}
    return
  }
  delete group.modules[code]
  if (code === 'MNT') Object.assign(group, { internalMaintenanceService: false, serviceSupplier: false })
}
