import type { MovementLine, Product, Warehouse } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'
import { createMovement } from '../WrhMovementService'

/** Where the lines of a movement are sent to be booked, all or none. */
export type SaveMovements = (lines: MovementLine[]) => Promise<unknown>

const opens = (kind: 'PICKING' | 'DEPOSIT') => (product: Product | undefined, warehouse: Warehouse, save: SaveMovements = createMovement) =>
  openDialog(() => import('./MovementDialog.vue'), { kind, product, warehouse, save })

/** Both answer once the movement is booked. */
export const picking = opens('PICKING')
export const deposit = opens('DEPOSIT')
