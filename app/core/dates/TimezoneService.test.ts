/*
 * Checks the order and content of the loaded list by a few entries of the real data, and that it
 * is loaded once.
 */
import { expect, it } from 'vitest'
import { getList } from './TimezoneService'

it('lists a zone under every country that it serves, in the order of the codes', async () => {
  const list = await getList()
  const countries = [...new Set(list.map(entry => entry.country))]

  expect(list.at(0)).toEqual({ country: 'Andorra', zone: 'Europe/Andorra' })
  expect(list.at(-1)).toEqual({ country: 'Zimbabwe', zone: 'Africa/Maputo' })
  expect(list.filter(entry => entry.zone === 'Europe/Rome').map(entry => entry.country)).toEqual(['Italy', 'San Marino', 'Vatican City'])
  // By name American Samoa would be far from Argentina; by code, AS follows AR.
  expect(countries.indexOf('Samoa (American)')).toBe(countries.indexOf('Argentina') + 1)
  expect(
    list
      .filter(entry => entry.country === 'United States')
      .slice(0, 2)
      .map(entry => entry.zone),
  ).toEqual(['America/New_York', 'America/Detroit'])
  // The same array, not an equal one: a second call must reuse the first promise.
  expect(await getList()).toBe(list)
})
