import type { Notification } from '@/notifications/records'
import type { ProductionLine } from '../records'
import { expect, it } from 'vitest'
import { concernsLine } from './lineNotices'

const line = (isRunning: boolean) =>
  ({ id: 7, currentProductionInstance: isRunning ? { currentStage: { id: 3 } } : null }) as unknown as ProductionLine
const notice = (event: string, info: object) => ({ type: { code: `VORKANTA.PRODUCTION.${event}` }, info }) as Notification

it.each([
  ['a start on a free line', 'INSTANCE_START', { lineId: 7 }, false, true],
  ['a start that is shown already', 'INSTANCE_START', { lineId: 7 }, true, false],
  ['a production that came from elsewhere', 'LINE_CHANGE', { srcLineId: 8, dstLineId: 7 }, false, true],
  ['a request for what runs on it', 'REQUEST_OPENING', { itemId: 7 }, true, true],
  ['a request for another line', 'REQUEST_OPENING', { itemId: 8 }, true, false],
  ['a request while nothing runs', 'REQUEST_CLOSURE', { itemId: 7 }, false, false],
])('a notice makes a line out of date: %s', (_, event, info, isRunning, expected) => {
  expect(concernsLine(notice(event, info), line(isRunning))).toBe(expected)
})
