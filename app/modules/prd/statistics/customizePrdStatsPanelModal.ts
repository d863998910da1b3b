import type { PrdStatsGraph, PrdStatsPanel } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Arranges a copy of the panel; `reset` gives a graph its first filter, and tells whether there is one. */
export const open = (panel: PrdStatsPanel, reset: (graph: PrdStatsGraph) => Promise<boolean>) =>
  openDialog(() => import('./CustomizeDialog.vue'), { panel, reset })
