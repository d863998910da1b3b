/*
 * Sorts a mixed list of five assistants with `orderByUserRole` and compares the resulting names,
 * then checks that a missing operand counts as equal.
 */
import { expect, it } from 'vitest'
import { userTypes } from '@/core/constants'
import { orderByUserRole } from './orderByUserRole'

it('orders assistants by role, first name and surname', () => {
  const assistant = (code: keyof typeof userTypes, firstName: string, surname: string) => ({
    role: { code: userTypes[code] },
    user: { firstName, surname },
  })
  const sorted = [
    assistant('MNT_MANAGER', 'Bea', 'Neri'),
    assistant('PRD_OPERATOR', 'Ada', 'Neri'),
    assistant('MNT_OPERATOR', 'anna', 'Verdi'),
    assistant('MNT_OPERATOR', 'Anna', 'rossi'),
    assistant('ADMIN', 'Zoe', 'Neri'),
  ].sort(orderByUserRole)

  // ADMIN has no rank of its own, so Zoe gets 0 and comes first. Anna and anna tie because case is
  // ignored, so their surnames decide.
  expect(sorted.map(({ user }) => `${user.firstName} ${user.surname}`)).toEqual([
    'Zoe Neri',
    'Anna rossi',
    'anna Verdi',
    'Ada Neri',
    'Bea Neri',
  ])
  expect(orderByUserRole(sorted[0], undefined)).toBe(0)
})
