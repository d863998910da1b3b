import type { ItemId } from '@/core/ids'
import type { PropertyId } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Shows the live chart of a property. */
export const open = (propId: PropertyId, itemId: ItemId) => openDialog(() => import('./TelPropChartDialog.vue'), { propId, itemId })
