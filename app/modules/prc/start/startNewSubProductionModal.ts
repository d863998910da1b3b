import type { ItemId } from '@/core/ids'
import type { Sku } from '@/items/records'
import type { SubProduction } from '../orders/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Starts a sub-production and returns it. Items and operators can be chosen from the business unit. */
export const open = (subProduction: Pick<SubProduction, 'id'>, businessUnitId: ItemId, sku?: Sku | null) =>
  openDialog(() => import('./StartNewSubProductionDialog.vue'), { id: subProduction.id, businessUnitId, sku })
