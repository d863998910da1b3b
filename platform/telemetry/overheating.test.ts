// @vitest-environment node
import { expect, it } from 'vitest'
import { createRecords } from '../records.ts'
import { minute } from '../core/times.ts'
import { valueAt } from './simulatedValues.ts'
import { simulateOverheating } from './overheating.ts'

it('drives the spindle above the limit of its rule, and back once the request is closed', () => {
  const records = createRecords()
  const { applets, items, requests, sensorProperties } = records
  const item = items.first(({ name }) => name === 'Lathe TR-60')!
  const {
    trigger: {
      conditions: [condition],
    },
  } = applets.first(({ objectId }) => objectId === item.id)!
  const property = sensorProperties.get(condition!.propertyId)
  let now = Date.now()
  // The surge starts a minute after this call, so the first check still sees the ordinary
  // temperature.
  const look = simulateOverheating(records, () => now)
  const isHot = () => Number(valueAt(property, property.simulation!, now)) > Number(condition!.values[0])

  expect(isHot()).toBe(false)
  // At three minutes the surge that began at one has had its two minutes to rise, so the value is
  // 88.
  now += 3 * minute
  look()
  expect(isHot()).toBe(true)

  const request = requests.add({ itemId: item.id, automaticOpening: true, openingTime: now })
  now += 20 * minute
  look()
  expect(isHot()).toBe(true)
  request.currentStatus = 'CLOSED'
  // Closing the request has no effect until this call ends the surge; two minutes later its share
  // is 1 - 2/2 = 0.
  look()
  now += 2 * minute
  expect(isHot()).toBe(false)
})
