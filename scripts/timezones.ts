/*
 * Writes the JSON file that maps each country to its time zones, from two tables of the system's
 * time zone database.
 */
import { readFileSync, writeFileSync } from 'node:fs'

/** Folder of the time zone database (on Debian, package `tzdata`). */
const [, , database = '/usr/share/zoneinfo'] = process.argv

const rows = (file: string) =>
  readFileSync(`${database}/${file}`, 'utf8')
    .split('\n')
    .filter(line => line && !line.startsWith('#'))
    .map(line => line.split('\t'))

/**
 * A zone can belong to several countries: the codes `CH,DE,LI` put it in the lists of all three.
 */
const zones = rows('zone1970.tab').map(([codes = '', , name = '']) => ({ codes: codes.split(','), name }))

/**
 * Rows start with the country code, so the order follows codes, not names.
 */
const countries = rows('iso3166.tab')
  .sort(([first = ''], [second = '']) => (first < second ? -1 : 1))
  .map(([code = '', name = '']) => ({ name, zones: zones.filter(zone => zone.codes.includes(code)).map(zone => zone.name) }))
  // Two uninhabited islands have no time zone.
  .filter(country => country.zones.length)

const lines = countries.map(country => `  ${JSON.stringify(country.name)}: ${JSON.stringify(country.zones)}`)
writeFileSync(new URL('../app/core/dates/timezones.json', import.meta.url), `{\n${lines.join(',\n')}\n}\n`)
