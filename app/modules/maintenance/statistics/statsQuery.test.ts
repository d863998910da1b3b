/*
 * Checks which ids a filter sends to the server, and which stored values are still accepted as a
 * filter.
 */
import { expect, it } from 'vitest'
import { defaultFilter, isStatisticsFilter } from './records'
import { getConvertedStatsFilter } from './statsQuery'

it('sends the items of all chosen customers after the own ones', () => {
  const filter = {
    ...defaultFilter(),
    internalItems: [{ id: 1 }],
    customers: [71, 72, 73],
    customerItems: { 71: [{ id: 2 }], 72: [], 73: [{ id: 3 }] },
    users: [{ id: 8, vrkId: 9 }],
    categories: [{ id: 5 }],
  } as never
  // Customers 71, 72 and 73 add the items 2, none and 3 after the internal item 1. The user is
  // sent as `vrkId` 9, not as `id` 8.
  expect(getConvertedStatsFilter(filter)).toMatchObject({
    periodType: 'WEEK',
    itemId: [1, 2, 3],
    maintenanceAssistantId: [9],
    categoryId: [5],
  })
})

it.each([
  [defaultFilter(), true],
  [null, false],
  [{}, false],
  [{ ...defaultFilter(), periodType: 'DAY' }, false],
  [{ ...defaultFilter(), users: null }, false],
  [{ ...defaultFilter(), customerItems: { 71: null } }, false],
])('a stored filter like %j is valid: %s', (stored, isOfUse) => expect(isStatisticsFilter(stored)).toBe(isOfUse))
