import type { Product } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

export const open = (product: Product) => openDialog(() => import('./ProductDialog.vue'), { product })
