import type { SkuId } from '@/core/ids'
import type { SkuPropertyLimit } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Returns the saved limits. */
export const open = (skuId: SkuId, limits: SkuPropertyLimit[]) =>
  openDialog(() => import('./EditSkuPropLimitDialog.vue'), { skuId, limits })
