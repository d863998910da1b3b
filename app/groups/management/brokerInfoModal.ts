/*
 * Opens the dialog for the given telemetry info, and imports its component only at that moment.
 */
import type { TelemetryInfo } from '@/core/organisation/records'
import { openDialog } from '@/core/dialogs/dialogs'

export const open = (info: TelemetryInfo) => openDialog(() => import('./BrokerInfoDialog.vue'), { info })
