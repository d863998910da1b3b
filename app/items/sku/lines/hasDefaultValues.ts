import type { ProductionDefaults } from '../../records'

const values = ['theoreticalSpeed', 'targetSpeed', 'conversionFactor'] as const

/** Whether a line uses the default values of the SKU. */
export const hasDefaultValues = (association: ProductionDefaults, sku: ProductionDefaults) =>
  values.every(value => (association[value] ?? null) === (sku[value] ?? null))
