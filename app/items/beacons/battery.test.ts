/*
 * Tests both sides of each threshold, as a level must exceed it: 90 is still three-quarters, 91 is
 * full.
 */
import { expect, it } from 'vitest'
import { batteryIcon } from './battery'

it.each([
  [100, 'full'],
  [91, 'full'],
  [90, 'three-quarters'],
  [41, 'three-quarters'],
  [40, 'half'],
  [16, 'half'],
  [15, 'quarter'],
  [6, 'quarter'],
  [5, 'empty'],
  [0, 'empty'],
  [null, 'empty'],
])('the icon of a battery at %s percent is %s', (level, symbol) => expect(batteryIcon(level)).toBe(`fa-battery-${symbol}`))
