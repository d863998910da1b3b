import type { Sku } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a SKU, or creates one. */
export const edit = (sku?: Pick<Sku, 'id'> | null) => openDialog(() => import('./editor/SkuEditor.vue'), { id: sku?.id })
