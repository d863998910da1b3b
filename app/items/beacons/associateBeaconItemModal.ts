import type { Beacon, BeaconAssociation } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Binds a beacon to an item, starting from a given binding. */
export const open = (beacon: Beacon, association: BeaconAssociation) =>
  openDialog(() => import('./BeaconItemDialog.vue'), { beacon, association })
