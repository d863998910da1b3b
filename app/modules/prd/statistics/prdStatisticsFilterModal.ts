import type { PrdGraphConfig, PrdStatsFilter } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a copy of a filter; `config` limits the fields. */
export const open = (filter: PrdStatsFilter, config?: PrdGraphConfig) => openDialog(() => import('./FilterDialog.vue'), { filter, config })
