import type { SkuId } from '@/core/ids'
import type { Bom } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the materials that a piece of the SKU takes, and gives the saved SKU. */
export const open = (bom: Bom | null | undefined, skuId: SkuId) => openDialog(() => import('./details/BomDialog.vue'), { bom, skuId })
