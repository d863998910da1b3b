/*
 * Derives the offered modules from the keys of the group's modules, adding those that others
 * imply.
 */
import type { ModuleCode } from '@/core/constants'
import type { Group } from '@/core/organisation/records'

/** Modules shown on the home page, sorted by code. */
export function activeModules({ modules, serviceSupplier }: Pick<Group, 'modules' | 'serviceSupplier'>, isAdmin: boolean): ModuleCode[] {
  // The set keeps PRC single if it is both enabled and implied by PRD.
  const codes = new Set(Object.keys(modules) as ModuleCode[])
  if (codes.has('PRD')) codes.add('PRC')
  if (codes.has('MNT') && serviceSupplier && isAdmin) codes.add('MFC')
  return [...codes].sort()
}
