import type { OrderSummary } from './records'
import { getPercentage } from '@/core/utils'

/** What a sum has come to beside its plan; without a plan there is no share. */
function measured({ actual, planned }: { actual?: number | null; planned?: number | null }) {
  const spent = actual ?? 0
  return {
    actual: spent,
    planned: planned || undefined,
    share: planned ? Number(getPercentage(planned, spent)) : undefined,
    isOver: Boolean(planned) && spent > planned!,
    /** By how much it is over the plan, in percent. */
    excess: planned && spent > planned ? getPercentage(planned, spent - planned) : undefined,
  }
}

/** What an order's card says of its stages, its time and its money. */
export function figuresOf({
  subProductionStages: { completed, active, scheduled },
  workingTime,
  price,
}: Pick<OrderSummary, 'subProductionStages' | 'workingTime' | 'price'>) {
  const total = completed + active + scheduled
  return { total, progress: getPercentage(total, completed), time: measured(workingTime), cost: measured(price) }
}
