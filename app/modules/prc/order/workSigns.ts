import type { StageOperator, StageStatus } from '../../prd/records'
import { byCode } from '@/core/byCode'
import { workedBy } from '../../prd/shared/operators/operatorWork'

/** How a stage stands, in the list of a sub-production's stages. */
export const stageSigns = byCode<StageStatus, { text: string; tone?: 'info' | 'good' }>(
  {
    SCHEDULED: { text: 'prc_status_scheduled' },
    ACTIVE: { text: 'prc_status_active', tone: 'info' },
    PAUSED: { text: 'prc_status_paused' },
    CONCLUDED: { text: 'prc_status_concluded', tone: 'good' },
  },
  text => ({ text }),
)

/** How much of the planned time somebody has worked, in percent; whoever has started where none is planned has worked it all. */
export function shareOf(operator: Pick<StageOperator, 'since' | 'until' | 'actualDuration'>, planned?: number | null) {
  if (!operator.since) return 0
  return planned ? Math.min(100, Math.max(0, (workedBy(operator) / planned) * 100)) : 100
}
