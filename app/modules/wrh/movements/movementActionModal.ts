import type { MovementLine, Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { allRows } from '@/core/server/allRows'
import type { BookedMovements } from './bookedLines'
import { createMovement, getMovements } from '../WrhMovementService'

/** Books all lines or none. */
export type SaveMovements = (lines: MovementLine[]) => Promise<unknown>

const inWarehouses: BookedMovements = span => allRows(page => getMovements(page, span))

const opens =
  (kind: 'PICKING' | 'DEPOSIT') =>
  (product: Product | undefined, warehouse: Warehouse, save: SaveMovements = createMovement, booked = inWarehouses) =>
    openDialog(() => import('./MovementDialog.vue'), { kind, product, warehouse, save, booked })

/** Both return true once the movement is booked. */
export const picking = opens('PICKING')
export const deposit = opens('DEPOSIT')
