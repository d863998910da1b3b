import type { ItemId, SkuId } from '@/core/ids'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (found: { itemId: ItemId } | { skuId: SkuId }) => openDialog(() => import('./ChooseActionDialog.vue'), found)

/** What the user can do with an item or a SKU that was found without a page, such as by its QR code. */
export const openItem = (itemId: ItemId) => open({ itemId })
export const openSku = (skuId: SkuId) => open({ skuId })
