import type { StageOperator, StageStatus } from '../../prd/records'

/** How a stage stands, in the list of a sub-production's stages. */
export const stageSigns: Record<StageStatus, { text: string, tone?: 'info' | 'good' }> = {
  SCHEDULED: { text: 'prc_status_scheduled' },
  ACTIVE: { text: 'prc_status_active', tone: 'info' },
  PAUSED: { text: 'prc_status_paused' },
  CONCLUDED: { text: 'prc_status_concluded', tone: 'good' },
}

/** How much of the planned time somebody has worked, in percent; whoever has started where none is planned has worked it all. */
export function shareOf({ since, actualDuration }: Pick<StageOperator, 'since' | 'actualDuration'>, planned?: number | null) {
  if (!since) return 0
  return planned ? Math.min(100, Math.max(0, (actualDuration ?? 0) / planned * 100)) : 100
}
