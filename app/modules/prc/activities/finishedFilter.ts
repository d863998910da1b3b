/*
 * Turns the filter for finished activities, which holds whole records, into search parameters with
 * ids.
 */
import type { Range } from '@/components/pickers/dateTimes'
import type { Item } from '@/items/records'
import type { StageCategory } from '../../prd/templates/records'
import type { ActivitiesQuery } from '../PrcActivitiesService'
import { wholeDays } from '@/components/pickers/period'

export interface FinishedFilter extends Range {
  /**
   * An empty text becomes `undefined` in the query, so it matches everything.
   */
  processOrder?: string | null
  /**
   * `null` and a missing list both become `undefined`, which sets no limit.
   */
  items?: Item[] | null
  categories?: StageCategory[] | null
}

/** Converts the filter's records to the ids that the server expects. */
export const queryOf = ({ processOrder, items, categories, ...period }: FinishedFilter): ActivitiesQuery => ({
  ...wholeDays(period),
  processOrder: processOrder || undefined,
  itemId: items?.map(({ id }) => id),
  categoryId: categories?.map(({ id }) => id),
})
