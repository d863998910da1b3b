/*
 * Covers the roles that a group's modules offer, and the tags that come and go with roles. Ids are
 * made from the description or code itself, so equal texts also mean equal ids here.
 */
import type { CategoryId, RoleId } from '@/core/ids'
import type { Role, UserCategory } from '@/core/records'
import { describe, expect, test } from 'vitest'
import { type RoleCode, userTypes } from '@/core/constants'
import { offeredRoles, withRoles } from './rolesAndTags'

const tag = (description: string) => ({ id: description as unknown as CategoryId, description })
const role = (code: RoleCode, userCategory?: UserCategory): Role => ({ id: code as unknown as RoleId, code, userCategory })

const admin = role(userTypes.ADMIN)
const operator = role(userTypes.MNT_OPERATOR, tag('operators'))
const manager = role(userTypes.MNT_MANAGER, tag('managers'))
const reader = role(userTypes.TEL_READER)

// In the last row `MNT` is still a key but null, so `operator` and `manager` must disappear.
// `admin` is offered even without a module.
test.each([
  ['no module', {}, [admin]],
  ['maintenance', { MNT: {} }, [admin, operator, manager]],
  ['a module that was taken away', { MNT: null, TEL: {} }, [admin, reader]],
])('roles offered with %s', (_, modules, offered) => {
  expect(offeredRoles([admin, operator, manager, reader], modules)).toEqual(offered)
})

describe('the tag of a role is added and removed with it', () => {
  // Belongs to no role, so it has to survive each change. The row with `OPERATORS` differs from
  // the role's tag only in case, and expects the existing spelling to stay without a second tag.
  const office = tag('Office')
  test.each([
    ['a role is chosen', [], [office], [operator], [office, operator.userCategory]],
    [
      'a role is removed',
      [operator, manager],
      [office, operator.userCategory!, manager.userCategory!],
      [manager],
      [office, manager.userCategory],
    ],
    ['its tag is there already', [], [tag('OPERATORS')], [operator], [tag('OPERATORS')]],
    ['a role has none', [reader], [office], [], [office]],
  ])('when %s', (_, vrkRoles, categories, after, tags) => {
    expect(withRoles({ vrkRoles, categories }, after)).toEqual({ vrkRoles: after, categories: tags })
  })
})
