import { itemsOf, type MntStatisticsFilter } from './records'

/** The filter of the statistics as the server takes it: identifiers in place of records. */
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
