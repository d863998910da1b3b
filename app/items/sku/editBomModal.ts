import type { SkuId } from '@/core/ids'
import type { Bom } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the bill of materials of a SKU; resolves to the saved SKU. */
export const open = (bom: Bom | null | undefined, skuId: SkuId) => openDialog(() => import('./details/BomDialog.vue'), { bom, skuId })
