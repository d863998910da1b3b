/*
 * Checks how markers get their keys and styles, how they are removed, and how colours are
 * converted in both directions.
 */
import type { TelMap } from '../records'
import { expect, it } from 'vitest'
import { addMarker, defaultMarkerStyle, markerOf, removeMarker } from './markers'
import { toHex, toRgb } from './colors'

const item = (id: number) => ({ id: id as never, name: `Item ${id}` })
const property = (id: number) => ({ id: id as never, name: `Property ${id}`, type: 'NUMERIC' as const })

// Items 1 and 12 with properties 23 and 3 both give `123`, so the second marker gets a separator.
// Lookup compares the ids themselves and therefore finds nothing for the second pair before it is
// added.
it('creates different keys for markers whose concatenated ids are equal', () => {
  const json: TelMap['json'] = { markers: {} }
  const first = addMarker(json, item(1), property(23))
  expect([first.id, markerOf(json.markers, item(12), property(3))]).toEqual(['123', undefined])
  const second = addMarker(json, item(12), property(3))
  expect(Object.keys(json.markers)).toEqual(['123', '12-3'])
  removeMarker(json.markers, second)
  expect(json.markers).toEqual({ 123: first })
})

it('copies the default style of the map to a new marker', () => {
  const json: TelMap['json'] = { markers: {} }
  expect(addMarker(json, item(1), property(1)).viewMode).toEqual(defaultMarkerStyle)
  json.markerMapDefault = { ...defaultMarkerStyle, propDate: false }
  const marker = addMarker(json, item(1), property(2))
  // Changing the default after adding shows that the marker holds its own copy.
  json.markerMapDefault.itemName = false
  expect(marker).toMatchObject({ lat: 0, lng: 0, viewMode: { propDate: false, itemName: true } })
})

it.each([
  ['#00546a', '#00546a'],
  ['#FFF', '#ffffff'],
  ['rgb(0, 84, 106)', '#00546a'],
  ['rgb(1 2 3)', '#010203'],
  ['red;width:9px', '#000000'],
])('converts %s to %s', (color, hex) => {
  expect(toHex(color)).toBe(hex)
  // The stored format must survive the round trip: `#00546a` becomes `rgb(0, 84, 106)` and then
  // `#00546a` again.
  expect(toHex(toRgb(hex))).toBe(hex)
})
