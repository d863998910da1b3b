import type { MntStatisticsFilter } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a copy of the filter. */
export const open = (filter: MntStatisticsFilter) => openDialog(() => import('./FilterDialog.vue'), { filter })
