import type { Id, UserVrkId } from '@/core/ids'
import { expect, it } from 'vitest'
import { getConvertedStatsFilter } from './statsQuery'

it('sends the filter of the statistics as identifiers', () => {
  const users = [7, 8].map(vrkId => ({ vrkId: vrkId as UserVrkId }))
  expect(
    getConvertedStatsFilter({ periodType: 'DAY', since: 1, group: [{}], items: [], users, families: [{ id: 3 as Id<'sku family'> }] }),
  ).toEqual({ periodType: 'DAY', since: 1, group: true, userId: [7, 8], skuFamilyId: [3] })
  expect([1, true, [], [{}, {}], undefined].map(group => getConvertedStatsFilter({ group }).group)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
})
