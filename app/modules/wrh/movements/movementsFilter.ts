import type { Contact } from '@/core/organisation/records'
import type { Movement, MovementType, Product, Warehouse } from '../records'
import type { MovementsQuery } from '../WrhMovementService'
import type { Range } from '@/components/pickers/dateTimes'
import { bothEnds } from '@/components/pickers/period'

export interface MovementsFilter extends Range {
  type?: MovementType
  product?: Product | null
  warehouseSource?: Warehouse | null
  warehouseDest?: Warehouse | null
  supplier?: Contact | null
  customer?: Contact | null
}

/** Converts the filter's records to the ids that the server expects. */
export function queryOf({ type, product, warehouseSource, warehouseDest, supplier, customer, ...range }: MovementsFilter): MovementsQuery {
  const ends = bothEnds(range)
  return {
    type,
    ...(ends && { fromTs: ends.since.getTime(), toTs: ends.until.getTime() }),
    productId: product?.id,
    warehouseSourceId: warehouseSource?.id,
    warehouseDestinationId: warehouseDest?.id,
    supplierUUID: supplier?.id,
    customerUUID: customer?.id,
  }
}

/** Source and destination. */
export const endsOf = ({ warehouseSource, supplier, warehouseDestination, customer }: Movement) => [
  { warehouse: warehouseSource, contact: supplier },
  { warehouse: warehouseDestination, contact: customer },
]
