/*
 * Checks that findZones finds parts of a zone or country in any case, keeps the order of the list,
 * and returns all of it for an empty search.
 */
import { expect, it } from 'vitest'
import { findZones } from './zones'

/**
 * Two countries share Europe/Rome, which shows that equal zones aren't merged.
 */
const list = [
  { country: 'Italy', zone: 'Europe/Rome' },
  { country: 'Spain', zone: 'Europe/Madrid' },
  { country: 'Spain', zone: 'Atlantic/Canary' },
  { country: 'Vatican', zone: 'Europe/Rome' },
]

it.each([
  ['', 'Europe/Rome Europe/Madrid Atlantic/Canary Europe/Rome'],
  ['rome', 'Europe/Rome Europe/Rome'],
  ['SPAIN', 'Europe/Madrid Atlantic/Canary'],
  ['canary', 'Atlantic/Canary'],
  ['moon', ''],
])('finds the zones of "%s"', (search, expected) => {
  expect(
    findZones(list, search)
      .map(({ zone }) => zone)
      .join(' '),
  ).toBe(expected)
})
