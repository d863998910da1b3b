import type { Sku } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = ({ id }: Pick<Sku, 'id'>, editable: boolean) => openDialog(() => import('./lines/SkuLinesDialog.vue'), { id, editable })

/** Shows the lines on which a SKU is made, with their values. */
export const show = (sku: Pick<Sku, 'id'>) => open(sku, false)
/** Chooses them, and gives them values of their own. */
export const edit = (sku: Pick<Sku, 'id'>) => open(sku, true)
