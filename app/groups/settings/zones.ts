import type { TimeZoneEntry } from '@/core/dates/TimezoneService'
import { groupBy } from '@/core/browsers'

/** An option: the heading of a country, or one of its time zones. */
export type ZoneOption = { country: string; disable: true } | { zone: string }

/** Time zones whose name or country contains the text, grouped by country. */
export function zoneOptions(list: readonly TimeZoneEntry[], search: string): ZoneOption[] {
  const found = list.filter(({ country, zone }) => [country, zone].some(name => name.toLowerCase().includes(search.toLowerCase())))
  return [...groupBy(found, ({ country }) => country)].flatMap(([country, entries]) => [
    { country, disable: true as const },
    ...entries.map(({ zone }) => ({ zone })),
  ])
}
