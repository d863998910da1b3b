import { expect, it } from 'vitest'
import { expiryColour } from './expiry'

it.each([
  [45, '#27ae60'],
  [30.1, '#27ae60'],
  [30, '#f39c12'],
  [15.2, '#f39c12'],
  [15, '#EB9532'],
  [0, '#EB9532'],
  [-0.1, undefined],
])('%s days before it expires a product is %s', (days, colour) => {
  expect(expiryColour(1000 + days * 86_400_000, 1000)).toBe(colour)
})
