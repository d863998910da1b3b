import type { ItemId } from '@/core/ids'
import type { Sku } from '@/items/records'
import type { SubProduction } from '../orders/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts a part of an order with the items and people of the order's business unit; answers the part as it stands then. */
export const open = (subProduction: Pick<SubProduction, 'id'>, businessUnitId: ItemId, sku?: Sku | null) =>
  openDialog(() => import('./StartNewSubProductionDialog.vue'), { id: subProduction.id, businessUnitId, sku })
