import type { PrdStatsGraph, PrdStatsPanel } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a copy of the panel. `reset` sets a graph's default filter; false if there is none. */
export const open = (panel: PrdStatsPanel, reset: (graph: PrdStatsGraph) => Promise<boolean>) =>
  openDialog(() => import('./CustomizeDialog.vue'), { panel, reset })
