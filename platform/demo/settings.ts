import { collection } from '../collection.ts'
import type { StageCategoryRecord, WarehouseTypeRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

export const createSettings = () => ({
  warehouseTypes: collection<WarehouseTypeRecord>(80_001, () => ({ groupId: mainGroupId, name: '' }),
    ['Raw materials', 'Semi-finished goods', 'Finished goods', 'Spare parts', 'Returns'].map(name => ({ name }))),

  stageCategories: collection<StageCategoryRecord>(81_001, () => ({ groupId: mainGroupId, description: '', color: '', deletable: true }), [
    { description: 'Set-up', color: '#EB9532', deletable: false },
    { description: 'Production', color: '#27ae60', deletable: false },
    { description: 'Quality control', color: '#3498db' },
    { description: 'Cleaning', color: '#8e44ad' },
  ]),
})
