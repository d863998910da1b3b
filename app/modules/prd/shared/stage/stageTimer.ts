import type { StageInstance } from '../../records'
import { vrkColors } from '@/core/constants'

/** What the ring of a stage counts: down to its end and on from there, up where no end is planned, nothing unless it runs. */
export function timerOf(
  {
    startTime,
    expectedDuration,
    expectedEndTime,
    color,
  }: Pick<StageInstance, 'startTime' | 'expectedDuration' | 'expectedEndTime' | 'color'>,
  isCurrent: boolean,
) {
  if (!isCurrent) return {}
  return expectedDuration
    ? {
        start: startTime,
        end: expectedEndTime,
        countdownColor: color,
        countdownLabel: 'at_the_end',
        timerColor: vrkColors.warning,
        timerLabel: 'prd_late',
      }
    : { start: startTime, end: startTime, timerColor: color, timerLabel: 'prd_elapsed_time' }
}
