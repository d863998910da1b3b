import type { PrdGraphConfig, PrdStatsFilter } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a copy of a graph's filter, as far as the graph goes; without a configuration all of it. */
export const open = (filter: PrdStatsFilter, config?: PrdGraphConfig) => openDialog(() => import('./FilterDialog.vue'), { filter, config })
