import type { Sku } from '@/items/records'
import type { LinesQuery } from '../records'
import type { StageCategory } from '../templates/records'

export interface LinesFilter {
  processOrder?: string | null
  skus?: Sku[] | null
  categories?: StageCategory[] | null
  /** Whether a production is running. `ALL` shows in the list of active filters, a missing value doesn't. */
  active?: boolean | 'ALL'
}

/** Converts the filter's records to the ids that the server expects. */
export const queryOf = ({ processOrder, skus, categories, active }: LinesFilter): LinesQuery => ({
  processOrder: processOrder || undefined,
  skuId: skus?.map(({ id }) => id),
  categoryId: categories?.map(({ id }) => id),
  active: active === 'ALL' ? undefined : active,
})
