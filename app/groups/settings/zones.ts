import type { TimeZoneEntry } from '@/core/dates/TimezoneService'

/** Time zones whose name or country contains the text. */
export const findZones = (list: readonly TimeZoneEntry[], search: string) =>
  list.filter(({ country, zone }) => [country, zone].some(name => name.toLowerCase().includes(search.toLowerCase())))
