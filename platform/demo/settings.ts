import { collection } from '../collection.ts'
import type { StageCategoryRecord, WarehouseTypeRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

export const createSettings = () => ({
  warehouseTypes: collection<WarehouseTypeRecord>(80_001, () => ({ groupId: mainGroupId, name: '' }),
    ['Raw materials', 'Semi-finished goods', 'Finished goods', 'Spare parts', 'Returns'].map(name => ({ name }))),

  stageCategories: collection<StageCategoryRecord>(81_001, () => ({ groupId: mainGroupId, description: '', color: '', deletable: true }), [
    { description: 'Set-up', color: '#607D8B', deletable: false },
    { description: 'Production', color: '#0097A7', deletable: false },
    { description: 'Quality control', color: '#2196F3' },
    { description: 'Cleaning', color: '#9C27B0' },
  ]),
})
