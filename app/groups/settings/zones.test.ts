import { expect, it } from 'vitest'
import { zoneOptions } from './zones'

const list = [
  { country: 'Italy', zone: 'Europe/Rome' },
  { country: 'Spain', zone: 'Europe/Madrid' },
  { country: 'Spain', zone: 'Atlantic/Canary' },
  { country: 'Vatican', zone: 'Europe/Rome' },
]

it.each([
  ['', 'Italy: Europe/Rome; Spain: Europe/Madrid Atlantic/Canary; Vatican: Europe/Rome'],
  ['rome', 'Italy: Europe/Rome; Vatican: Europe/Rome'],
  ['SPAIN', 'Spain: Europe/Madrid Atlantic/Canary'],
  ['canary', 'Spain: Atlantic/Canary'],
  ['moon', ''],
])('finds the zones of "%s"', (search, expected) => {
  const lines = zoneOptions(list, search).map(option => ('zone' in option ? ` ${option.zone}` : `; ${option.country}:`))
  expect(lines.join('').slice(2)).toBe(expected)
})
