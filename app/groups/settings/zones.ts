import type { TimeZoneEntry } from '@/core/dates/TimezoneService'
import { groupBy } from '@/core/browsers'

/** A line of the choice: the head of a country, or one of its zones. */
export type ZoneOption = { country: string; disable: true } | { zone: string }

/** The zones whose own name or whose country holds the text, under their countries. */
export function zoneOptions(list: readonly TimeZoneEntry[], search: string): ZoneOption[] {
  const found = list.filter(({ country, zone }) => [country, zone].some(name => name.toLowerCase().includes(search.toLowerCase())))
  return [...groupBy(found, ({ country }) => country)].flatMap(([country, entries]) => [
    { country, disable: true as const },
    ...entries.map(({ zone }) => ({ zone })),
  ])
}
