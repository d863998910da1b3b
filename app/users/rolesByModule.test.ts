import { expect, it } from 'vitest'
import { userTypes } from '@/core/constants'
import { rolesByModule } from './rolesByModule'

it('groups roles by module, and platform roles without one', () => {
  const { MNT_MANAGER, PRD_OPERATOR, MNT_OPERATOR, ADMIN } = userTypes
  expect(rolesByModule([{ code: MNT_MANAGER }, { role: { code: PRD_OPERATOR } }, { code: MNT_OPERATOR }, { code: ADMIN }])).toEqual([
    ['MNT', [MNT_MANAGER, MNT_OPERATOR]],
    ['PRD', [PRD_OPERATOR]],
    [undefined, [ADMIN]],
  ])
})
