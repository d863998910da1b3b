import type { Id } from '@/core/ids'
import type { ProductionId } from '../prd/records'

export type OrderId = Id<'production order'>
/** The server treats sub-productions as productions, so they share ids. */
export type SubProductionId = ProductionId
export type { StageId, StageInstance, StageOperator } from '../prd/records'
