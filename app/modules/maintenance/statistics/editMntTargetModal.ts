import type { PeriodType } from '@/core/dates/statsUtils'
import type { AverageKpi } from './kpis'
import { openDialog } from '@/core/dialogs/dialogs'

/** What an average time is to stay below, by the week or the month. */
export const open = (kpi: AverageKpi, type: PeriodType) => openDialog(() => import('./KpiTargetDialog.vue'), { kpi, type })
