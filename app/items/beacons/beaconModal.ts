import type { Beacon } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a beacon, or creates one. */
export const edit = (beacon?: Beacon) => openDialog(() => import('./EditBeaconDialog.vue'), { beacon })
