import type { PeriodType } from '@/core/dates/statsUtils'
import type { AverageKpi } from './kpis'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits the target of an average time, per week or month. */
export const open = (kpi: AverageKpi, type: PeriodType) => openDialog(() => import('./KpiTargetDialog.vue'), { kpi, type })
