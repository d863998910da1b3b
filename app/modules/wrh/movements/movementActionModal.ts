import type { MovementLine, Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'
import type { BookedMovements } from './bookedLines'
import { createMovement, getMovements } from '../WrhMovementService'

/** Where the lines of a movement are sent to be booked, all or none. */
export type SaveMovements = (lines: MovementLine[]) => Promise<unknown>

const inWarehouses: BookedMovements = span => getMovements({ pag: 1, lim: 100 }, span)

const opens =
  (kind: 'PICKING' | 'DEPOSIT') =>
  (product: Product | undefined, warehouse: Warehouse, save: SaveMovements = createMovement, booked = inWarehouses) =>
    openDialog(() => import('./MovementDialog.vue'), { kind, product, warehouse, save, booked })

/** Both answer once the movement is booked. */
export const picking = opens('PICKING')
export const deposit = opens('DEPOSIT')
