import type { PropertyChartData } from '../../app/modules/tel/records.ts'
import type { SensorPropertyRecord, Sent } from '../records.ts'
import { day } from '../core/times.ts'
import type { Span } from './simulatedValues.ts'
import { firstOf, type StoredValue, type StoredValues } from './storedValues.ts'

/** The number of values in a chart without a period. */
const latest = 100
/** Up to `most` values are all sent. Of more, only one in so many is, which makes about `approximated` in the whole period. */
const most = 200_000
const approximated = 20_000
/** An approximated chart covers at most this time, the newest part of the period. */
const longest = 14 * day

function statistics(series: { value: number }[]): Record<string, number> {
  if (!series.length) return {}
  const mean = series.reduce((sum, { value }) => sum + value, 0) / series.length
  const deviation = Math.sqrt(series.reduce((sum, { value }) => sum + (value - mean) ** 2, 0) / series.length)
  return { 'μ': mean, 'μ+σ': mean + deviation, 'μ-σ': mean - deviation }
}

function countsOf(values: StoredValue[]) {
  const counts = new Map<StoredValue['value'], number>()
  for (const { value } of values) counts.set(value, (counts.get(value) ?? 0) + 1)
  return [...counts].map(([value, occurrences]) => ({ value, occurrences })).sort((one, other) => other.occurrences - one.occurrences)
}

/** The data of a property's chart, the oldest value first. */
export function chartDataOf(
  stored: StoredValues,
  property: SensorPropertyRecord,
  asked: Span,
  hasPeriod: boolean,
): Omit<Sent<PropertyChartData>, 'property'> {
  const { since, until } = stored.measuredIn(property, asked)
  const count = hasPeriod ? stored.count(property, asked) : latest
  const approximation = count > most
  const mostRecentOnly = approximation && until - since > longest
  const span = mostRecentOnly ? { ...asked, since: until - longest } : asked

  const newestFirst = stored.newestFirst([property], span, approximation ? Math.ceil(count / approximated) : 1)
  const values = (hasPeriod ? [...newestFirst] : firstOf(latest, newestFirst)).reverse()
  const { thresholds, type } = property
  const common = { thresholds, approximation, mostRecentOnly }
  if (type !== 'NUMERIC') return { ...common, occurrences: countsOf(values) }
  const series = values.map(({ time, value }) => ({ timestamp: time, value: value as number }))
  return { ...common, series, statsValues: statistics(series) }
}
