/*
 * Opens the dialog that receives the given settings, and imports its component only at that
 * moment.
 */
import type { Settings } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

export const open = (settings: Settings) => openDialog(() => import('./EditSettingsDialog.vue'), { settings })
