import type { ContactId } from '@/core/ids'
import type { Manufacture, Movement, MovementLine, MovementType, ProductId, WarehouseId } from './records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { getPage, type PageQuery, post } from '@/core/server/server'
import { normaliseMovement } from './records'

const path = (rest = '') => getModuleResourcePath(modules.wrh, `movements${rest}`)

export interface MovementsQuery {
  type?: MovementType
  fromTs?: number
  toTs?: number
  productId?: ProductId
  warehouseSourceId?: WarehouseId
  warehouseDestinationId?: WarehouseId
  supplierUUID?: ContactId
  customerUUID?: ContactId
}

/** Books all lines or none. */
export const createMovement = (movements: MovementLine[]) => post(path(), { movements })
export const doManufacture = (manufacture: Manufacture) => post(path('/manufacture'), manufacture)
/** Newest first. */
export const getMovements = (page?: PageQuery, filter?: MovementsQuery) =>
  getPage<Movement>(path(), page, filter, { sortOrder: 'DESC' }).then(eachRow(normaliseMovement))
