/*
 * Computes the slices of a chart of production time, where work is whatever the breaks of all
 * stages leave of the total.
 */
import type { Run } from '../../records'
import { vrkColors } from '@/core/constants'

/** Total duration of a production in milliseconds, divided into work and pauses. */
export function shares({ startTime, endTime, stages }: Pick<Run, 'startTime' | 'endTime' | 'stages'>) {
  const end = endTime ?? startTime ?? 0
  const total = end - (startTime ?? end)
  // A break without an end counts up to the end of the production.
  const paused = stages.flatMap(({ breaks }) => breaks).reduce((sum, pause) => sum + (pause.endTime ?? end) - pause.startTime, 0)
  return {
    total,
    slices: [
      { label: 'active_production', value: total - paused, color: vrkColors.primary },
      { label: 'pause', value: paused, color: vrkColors.default },
    ],
  }
}
