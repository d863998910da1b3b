import type { ProductionDefaults } from '../../records'

const values = ['theoreticalSpeed', 'targetSpeed', 'conversionFactor'] as const

/** Whether the SKU is made on a line with its own values. */
export const hasDefaultValues = (association: ProductionDefaults, sku: ProductionDefaults) =>
  values.every(value => (association[value] ?? null) === (sku[value] ?? null))
