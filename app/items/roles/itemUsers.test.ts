import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import type { UserAssociation } from '../records'
import { expect, test } from 'vitest'
import { addRoles, heldIn, removeRole } from './itemUsers'

const manager = { id: 1, code: 'USER.PRD.PRD_MANAGER' } as Role
const operator = { id: 2, code: 'USER.PRD.PRD_OPERATOR' } as Role
const reader = { id: 3, code: 'USER.TEL.TEL_READER' } as Role
const anna = { id: 10, vrkId: 'a', firstName: 'Anna' } as User
const bruno = { id: 11, vrkId: 'b', firstName: 'Bruno' } as User

/** Anna is a manager by inheritance, and a reader on the item itself. */
const associations = (): UserAssociation[] => [
  {
    user: anna,
    roles: [
      { role: manager, editable: false },
      { role: reader, editable: true },
    ],
  },
]

const shown = (list: UserAssociation[]) =>
  ['PRD', 'TEL']
    .flatMap(module => heldIn(list, module))
    .map(({ user, role, editable }) => `${user.firstName} ${role.id}${editable ? '' : ' inherited'}`)

test.for<[string, User, Role[], boolean, string[]]>([
  ['a user without roles', bruno, [operator], true, ['Anna 1 inherited', 'Bruno 2', 'Anna 3']],
  ['a further role', anna, [manager, operator], true, ['Anna 1 inherited', 'Anna 2', 'Anna 3']],
  ['an inherited role', anna, [manager], false, ['Anna 1 inherited', 'Anna 3']],
  ['no role', bruno, [], false, ['Anna 1 inherited', 'Anna 3']],
])('adds %s', ([, user, roles, isNew, expected]) => {
  const list = associations()
  expect(addRoles(list, user, roles)).toBe(isNew)
  expect(shown(list)).toEqual(expected)
})

test('an association goes with its last role', () => {
  const list = associations()
  addRoles(list, bruno, [operator])
  removeRole(list, { user: bruno, role: operator, editable: true })
  removeRole(list, { user: anna, role: reader, editable: true })
  expect(list).toEqual([{ user: anna, roles: [{ role: manager, editable: false }] }])
})
