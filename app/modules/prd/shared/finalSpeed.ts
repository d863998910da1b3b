import type { ProductionDefaults } from '@/items/records'
import { limitDecimal } from '@/core/utils'

/** Pieces per minute: units per minute times pieces per unit. */
export const finalSpeed = ({ theoreticalSpeed, conversionFactor }: Partial<ProductionDefaults>) =>
  theoreticalSpeed && conversionFactor ? limitDecimal(theoreticalSpeed * conversionFactor, 4) : '-'
