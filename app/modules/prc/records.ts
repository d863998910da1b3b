import type { Id } from '@/core/ids'
import type { ProductionId } from '../prd/records'

export type OrderId = Id<'production order'>
/** On the server a sub-production is a production, and its stages are those of one. */
export type SubProductionId = ProductionId
export type { StageId, StageInstance, StageOperator } from '../prd/records'
