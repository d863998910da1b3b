import type { Beacon } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without a beacon a new one is made. */
export const edit = (beacon?: Beacon) => openDialog(() => import('./EditBeaconDialog.vue'), { beacon })
