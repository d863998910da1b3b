import type { OrderSummary } from './records'
import { getPercentage } from '@/core/utils'

/** Compares a sum with its plan; `share` is undefined without a plan. */
function compareWithPlan({ actual, planned }: { actual?: number | null; planned?: number | null }) {
  const spent = actual ?? 0
  return {
    actual: spent,
    planned: planned || undefined,
    share: planned ? Number(getPercentage(planned, spent)) : undefined,
    isOver: Boolean(planned) && spent > planned!,
    /** By how many percent it exceeds the plan. */
    excess: planned && spent > planned ? getPercentage(planned, spent - planned) : undefined,
  }
}

/** The figures on an order's card: progress, time and cost. */
export function figuresOf({
  subProductionStages: { completed, active, scheduled },
  workingTime,
  price,
}: Pick<OrderSummary, 'subProductionStages' | 'workingTime' | 'price'>) {
  const total = completed + active + scheduled
  return { total, progress: getPercentage(total, completed), time: compareWithPlan(workingTime), cost: compareWithPlan(price) }
}
