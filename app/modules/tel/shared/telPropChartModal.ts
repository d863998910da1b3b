import type { ItemId } from '@/core/ids'
import type { PropertyId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** The chart of one property, as it goes on. */
export const open = (propId: PropertyId, itemId: ItemId) => openDialog(() => import('./TelPropChartDialog.vue'), { propId, itemId })
