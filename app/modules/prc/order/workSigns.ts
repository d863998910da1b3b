import type { StageOperator, StageStatus } from '../../prd/records'
import { byCode } from '@/core/byCode'
import { workedDuration } from '../../prd/shared/operators/operatorWork'

/** Text and colour for the status of a stage. */
export const stageSigns = byCode<StageStatus, { text: string; tone?: 'info' | 'good' }>(
  {
    SCHEDULED: { text: 'prc_status_scheduled' },
    ACTIVE: { text: 'prc_status_active', tone: 'info' },
    PAUSED: { text: 'prc_status_paused' },
    CONCLUDED: { text: 'prc_status_concluded', tone: 'good' },
  },
  text => ({ text }),
)

/** The worked share of the planned time in percent; 100 if the operator has started and no time is planned. */
export function shareOf(operator: Pick<StageOperator, 'since' | 'until' | 'actualDuration'>, planned?: number | null) {
  if (!operator.since) return 0
  return planned ? Math.min(100, Math.max(0, (workedDuration(operator) / planned) * 100)) : 100
}
