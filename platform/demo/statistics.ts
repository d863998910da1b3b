/*
 * Fills the targets of the main group for each type of period and returns them with an empty
 * collection of panels. Every name in `goals` must be an item of that group, so the items have to
 * exist first.
 */
import type { PeriodType } from '../../app/core/dates/statsUtils.ts'
import { type Collection, collection } from '../core/collection.ts'
import type { ItemRecord, StatsPanelRecord, TargetRecord } from '../records.ts'
import { hour, minute } from '../core/times.ts'
import { mainGroupId } from './groups.ts'

const periodTypes: PeriodType[] = ['DAY', 'WEEK', 'MONTH']

/** The OEE targets of the plant and its lines, in percent. */
const goals: Record<string, number> = {
  'Montelago plant': 71, 'Machining': 70, 'Turning line 1': 70, 'Turning line 2': 70, 'Milling line': 68, 'Assembly': 72, 'Pump assembly': 72, 'Valve assembly': 72,
}

export function createStatistics({ items }: { items: Collection<ItemRecord> }) {
  const targets = collection<TargetRecord>(140_001, () => ({ groupId: mainGroupId, itemId: null, measure: 'oee', periodType: 'DAY', target: 0, since: null, until: null }))
  for (const periodType of periodTypes) {
    // No item is given, so `itemId` stays null and the target belongs to no single item. With the
    // eight goals that makes nine OEE targets per period, 27 in all.
    targets.add({ periodType, target: 71 })
    for (const [name, target] of Object.entries(goals)) {
      targets.add({ periodType, target, itemId: items.first(item => item.groupId === mainGroupId && item.name === name)!.id })
    }
  }
  for (const periodType of periodTypes) {
    // These two measures are durations and not percentages like the targets above.
    targets.add({ periodType, measure: 'acceptance', target: 20 * minute })
    targets.add({ periodType, measure: 'execution', target: 3 * hour })
  }
  return { targets, statsPanels: collection<StatsPanelRecord>(141_001, () => ({ userId: 0, panel: {} })) }
}
