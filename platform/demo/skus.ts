import { collection } from '../collection.ts'
import type { SkuRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

export const createSkus = () => ({
  skus: collection<SkuRecord>(65_001, () => ({
    groupId: mainGroupId, code: '', description: '', theoreticalSpeed: null, targetSpeed: null, conversionFactor: 1,
  }), [
    { code: 'P20-STD', description: 'Brine pump, 20 m³/h', theoreticalSpeed: 0.4, targetSpeed: 0.35 },
    { code: 'P40-INOX', description: 'Cooling pump in stainless steel, 40 m³/h', theoreticalSpeed: 0.25, targetSpeed: 0.2 },
    { code: 'P80-STD', description: 'Stock pump, 80 m³/h', theoreticalSpeed: 0.2 },
    { code: 'V12-STEAM', description: 'Steam valve DN 12', theoreticalSpeed: 1.5, targetSpeed: 1.2 },
    { code: 'IMP-040', description: 'Impeller 40 mm, machined', theoreticalSpeed: 2, targetSpeed: 1.8, conversionFactor: 4 },
  ]),
})
