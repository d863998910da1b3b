import type { ProductionDefaults } from '@/items/records'
import { limitDecimal } from '@/core/utils'

/** In pieces per minute, of units per minute and pieces per unit. */
export const finalSpeed = ({ theoreticalSpeed, conversionFactor }: Partial<ProductionDefaults>) =>
  theoreticalSpeed && conversionFactor ? limitDecimal(theoreticalSpeed * conversionFactor, 4) : '-'
