import { itemsOf, type MntStatisticsFilter } from './records'

/** Converts the filter for the server: ids instead of records. */
export function getConvertedStatsFilter(filter: MntStatisticsFilter) {
  const { periodType, since, until, isChangedPeriod, users, categories } = filter
  return {
    periodType,
    since,
    until,
    isChangedPeriod,
    itemId: itemsOf(filter).map(({ id }) => id),
    maintenanceAssistantId: users.map(({ vrkId }) => vrkId),
    categoryId: categories.map(({ id }) => id),
  }
}
