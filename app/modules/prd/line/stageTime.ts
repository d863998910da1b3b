import type { StageInstance } from '../records'

/** How long a stage has been worked on, its breaks left out. */
export function workedOn({ startTime, endTime, breaks }: Pick<StageInstance, 'startTime' | 'endTime' | 'breaks'>, now: number): number {
  if (startTime === null) return 0
  const end = endTime ?? now
  return end - startTime - breaks.reduce((sum, pause) => sum + (pause.endTime ?? end) - pause.startTime, 0)
}
