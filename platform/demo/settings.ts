/*
 * Gives every group that has the right module its own copy of the standard warehouse types or
 * stage categories. Rows are made per group because other code looks them up by group and name, as
 * templates.ts does with the categories.
 */
import { collection } from '../core/collection.ts'
import type { ModuleKey, StageCategoryRecord, WarehouseTypeRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'

const warehouseTypes = ['Hall', 'High-bay store', 'Cold store', 'Depot', 'Open yard']

const stageCategories = [
  { description: 'Set-up', color: '#607D8B' },
  { description: 'Production', color: '#0097A7' },
  { description: 'Quality control', color: '#2196F3' },
  { description: 'Cleaning', color: '#9C27B0' },
]

export function createSettings({ groups }: Organisation) {
  // Two groups with the module `WRH` give 2 * 5 = 10 warehouse types; a group without it gets
  // none.
  const groupsWith = (module: ModuleKey) => groups.where(group => group.modules.includes(module)).map(group => group.id)
  return {
    warehouseTypes: collection<WarehouseTypeRecord>(80_001, () => ({ groupId: mainGroupId, name: '' }),
      groupsWith('WRH').flatMap(groupId => warehouseTypes.map(name => ({ groupId, name })))),

    stageCategories: collection<StageCategoryRecord>(81_001, () => ({ groupId: mainGroupId, description: '', color: '' }),
      groupsWith('PRD').flatMap(groupId => stageCategories.map(category => ({ ...category, groupId })))),
  }
}
export type Settings = ReturnType<typeof createSettings>
