import type { Contact } from '@/core/organisation/records'
import type { Movement, MovementType, Product, Warehouse } from '../records'
import type { MovementsQuery } from '../WrhMovementService'
import { dateOf, type Range } from '@/components/pickers/dateTimes'

export interface MovementsFilter extends Range {
  type?: MovementType
  product?: Product | null
  warehouseSource?: Warehouse | null
  warehouseDest?: Warehouse | null
  supplier?: Contact | null
  customer?: Contact | null
}

/** The filter holds whole records, to show them again; the server wants their identifiers. */
export function queryOf({ type, since, until, product, warehouseSource, warehouseDest, supplier, customer }: MovementsFilter): MovementsQuery {
  const [from, to] = [dateOf(since), dateOf(until)]
  return {
    type,
    ...from && to && { fromTs: from.getTime(), toTs: to.getTime() },
    productId: product?.id, warehouseSourceId: warehouseSource?.id, warehouseDestinationId: warehouseDest?.id,
    supplierUUID: supplier?.id, customerUUID: customer?.id,
  }
}

/** Where it came from and where it went. */
export const endsOf = ({ warehouseSource, supplier, warehouseDestination, customer }: Movement) => [
  { warehouse: warehouseSource, contact: supplier },
  { warehouse: warehouseDestination, contact: customer },
]
