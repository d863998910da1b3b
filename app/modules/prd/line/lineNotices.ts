import { eventOf, moduleOf, type Notification } from '@/notifications/records'
import type { ProductionLine } from '../records'

/** Events that make the shown line out of date. */
const events: Partial<Record<string, (line: ProductionLine, info: Notification['info']) => boolean>> = {
  INSTANCE_START: line => !line.currentProductionInstance,
  INSTANCE_END: line => Boolean(line.currentProductionInstance),
  STAGE_ADVANCEMENT: ({ currentProductionInstance: running }, { stageId }) => Boolean(running) && running?.currentStage?.id !== stageId,
  LINE_CHANGE: () => true,
  REQUEST_OPENING: line => Boolean(line.currentProductionInstance),
  REQUEST_CLOSURE: line => Boolean(line.currentProductionInstance),
}

export function concernsLine(notice: Notification, line: ProductionLine): boolean {
  const { info } = notice
  return (
    moduleOf(notice) === 'PRODUCTION'
    && [info.lineId, info.srcLineId, info.dstLineId, info.itemId].includes(line.id)
    && (events[eventOf(notice)]?.(line, info) ?? false)
  )
}
