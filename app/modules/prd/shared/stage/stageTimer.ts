import type { StageInstance } from '../../records'
import { vrkColors } from '@/core/constants'

/** Props of the timer: counts down to the planned end and then up, or only up without one. Empty unless the stage is running. */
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
