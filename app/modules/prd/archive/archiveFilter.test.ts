import { expect, it } from 'vitest'
import { queryOf } from './archiveFilter'

const morning = new Date(2024, 4, 6, 9, 30)

it('sends whole days and the ids of the selected records', () => {
  const chosen = { items: [{ id: 3 }, { id: 4 }], skus: [{ id: 'b' }], templates: null } as never
  expect(queryOf(chosen, null)).toEqual({ itemId: [3, 4], skuId: ['b'], roleCode: null })
  // A stored filter holds its dates as strings.
  expect(queryOf({ since: morning.toISOString(), until: morning }, 'USER.PRD.PRD_OPERATOR')).toEqual({
    since: new Date(2024, 4, 6).getTime(),
    until: new Date(2024, 4, 7).getTime() - 1,
    roleCode: 'USER.PRD.PRD_OPERATOR',
  })
})
