import type { Sku } from '@/items/records'
import type { LinesQuery } from '../records'
import type { StageCategory } from '../templates/records'

export interface LinesFilter {
  processOrder?: string | null
  skus?: Sku[] | null
  categories?: StageCategory[] | null
  /** Whether something runs. Who asks for all has chosen as well, and is told so above the list. */
  active?: boolean | 'ALL'
}

/** The filter holds whole records, to show them again; the server wants their identifiers. */
export const queryOf = ({ processOrder, skus, categories, active }: LinesFilter): LinesQuery => ({
  processOrder: processOrder || undefined,
  skuId: skus?.map(({ id }) => id),
  categoryId: categories?.map(({ id }) => id),
  active: active === 'ALL' ? undefined : active,
})
