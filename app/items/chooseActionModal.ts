import type { ItemId, SkuId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (found: { itemId: ItemId } | { skuId: SkuId }) => openDialog(() => import('./ChooseActionDialog.vue'), found)

/** Shows the actions for an item or SKU that was found by its QR code or beacon. */
export const openItem = (itemId: ItemId) => open({ itemId })
export const openSku = (skuId: SkuId) => open({ skuId })
