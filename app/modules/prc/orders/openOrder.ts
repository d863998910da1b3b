/*
 * Opens the page of an order, for which its id is enough.
 */
import type { ProductionOrder } from './records'
import { modules } from '@/core/constants'
import { openAsRole } from '@/users/openAsRole'

export const openOrder = ({ id }: Pick<ProductionOrder, 'id'>) => openAsRole(modules.prc, 'order', { params: { id } })
