import { type Collection, collection } from '../collection.ts'
import type { ItemRecord, ProductionRecord, StageRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'

const hour = 3_600_000

export function createProductions({ items }: { items: Collection<ItemRecord> }) {
  const now = Date.now()
  const lines = items.where(item => item.groupId === mainGroupId && item.type === 'LINE')
  let stageId = 73_000
  const stage = (name: string, color: string, rest: Partial<StageRecord> = {}): StageRecord => ({
    id: ++stageId, name, color, status: 'SCHEDULED', startTime: null, endTime: null, breaks: [], currentPiecesNumber: 0, expectedPiecesNumber: null, ...rest,
  })
  return {
    productions: collection<ProductionRecord>(72_001, id => ({
      groupId: mainGroupId, lineId: 0, name: '', processOrder: `PO-${id}`, startTime: now, endTime: null, stages: [],
    }), lines.slice(0, 3).map(({ id }, index) => ({
      lineId: id, name: 'Impeller 40 mm', startTime: now - (5 - index) * hour,
      stages: [
        stage('Set-up', '#607D8B', { status: 'CONCLUDED', startTime: now - (5 - index) * hour, endTime: now - (4 - index) * hour }),
        stage('Production', '#0097A7', { status: 'ACTIVE', startTime: now - (4 - index) * hour, expectedPiecesNumber: 1200, currentPiecesNumber: 640 }),
        stage('Quality control', '#2196F3'),
      ],
    }))),
  }
}
