export interface TimeZoneEntry {
  /** In English, whatever the language of the program. */
  country: string
  /** Its name in the time zone database; one zone may serve several countries. */
  zone: string
}

let list: Promise<readonly TimeZoneEntry[]> | undefined

async function load() {
  const { default: countries } = await import('./timezones.json')
  return Object.entries(countries).flatMap(([country, zones]) => zones.map(zone => ({ country, zone })))
}

/** Every zone of every country, in the order of the countries' codes. */
export function getList(): Promise<readonly TimeZoneEntry[]> {
  list ??= load().catch((error: unknown) => {
    list = undefined
    throw error
  })
  return list
}
