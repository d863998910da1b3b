import type { Beacon, BeaconAssociation } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the item that is assigned to a beacon. */
export const open = (beacon: Beacon, association: BeaconAssociation) =>
  openDialog(() => import('./BeaconItemDialog.vue'), { beacon, association })
