import type { Group } from '@/core/organisation/records'
import { modulesCodes } from '@/core/constants'

/** Those that a group can have; production orders come with production. */
export const groupModules = modulesCodes.filter(code => code !== 'PRC').sort()
type GroupModule = (typeof groupModules)[number]

type Switches = Pick<Group, 'modules'> & Partial<Pick<Group, 'internalMaintenanceService' | 'serviceSupplier'>>

/** Switches a module on or off in a group that is being edited. */
export function toggleModule(group: Switches, code: GroupModule) {
  if (!group.modules[code]) {
    group.modules[code] = {}
    return
  }
  delete group.modules[code]
  if (code === 'MNT') Object.assign(group, { internalMaintenanceService: false, serviceSupplier: false })
}
