import type { Sku } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = ({ id }: Pick<Sku, 'id'>, editable: boolean) => openDialog(() => import('./lines/SkuLinesDialog.vue'), { id, editable })

/** Shows the lines of a SKU with their production values. */
export const show = (sku: Pick<Sku, 'id'>) => open(sku, false)
/** Edits the lines of a SKU and their production values. */
export const edit = (sku: Pick<Sku, 'id'>) => open(sku, true)
