import type { Group } from './organisation/records'
import { expect, it, vi } from 'vitest'
import { userTypes } from './constants'
import { getOwnGroupInfoValue } from './organisation/GroupService'
import { fromMsToString, getIconByModule, getPercentage, hideCustomersPages, isEquivalent, limitDecimal, orderByUserRole } from './utils'

vi.mock('./organisation/GroupService', () => ({ getOwnGroupInfoValue: vi.fn(() => null) }))

it.each<[unknown, unknown, boolean]>([
  [{ tag: [{ id: 1 }], search: 'a' }, { search: 'a', tag: [{ id: 1 }] }, true],
  [{ tag: [] }, { tag: [], search: undefined }, true],
  [{ tag: [] }, { tag: [], search: null }, false],
  [{ tag: [1, 2] }, { tag: [2, 1] }, false],
  [[1, undefined], [1], false],
  [[], {}, false],
  [new Date(5), new Date(5), true],
  [new Date(5), new Date(6), false],
  [new Date(5), {}, false],
  [Number.NaN, Number.NaN, true],
  [null, {}, false],
  ['1', 1, false],
])('compares %j and %j', (first, second, result) => {
  expect(isEquivalent(first, second)).toBe(result)
  expect(isEquivalent(second, first)).toBe(result)
})

it.each([
  [0, undefined, '0s'],
  [999, undefined, '0s'],
  [-61_000, undefined, '0s'],
  [59_999, undefined, '59s'],
  [61_000, 1, '1m '],
  [3_723_000, undefined, '1h 2m 3s'],
  [3_723_000, 2, '1h 2m '],
  [3_603_000, 2, '1h 3s'],
  [7_200_000, 1, '2h '],
  [90_061_000, 0, '25h 1m 1s'],
])('writes %i ms in at most %s parts as "%s"', (duration, limit, text) => expect(fromMsToString(duration, limit)).toBe(text))

it.each([
  [3.14159, undefined, '3.14'],
  [3.14159, 4, '3.1416'],
  [1, 4, '1'],
  [0.1, 2, '0.1'],
  [100, 0, '100'],
  [5, -1, '5'],
  [12.345, Number.NaN, '12.35'],
  [-0.5, 4, '-0.5'],
  [-0.001, 2, '0'],
])('writes %d with at most %s decimals as %s', (value, places, text) => expect(limitDecimal(value, places)).toBe(text))

it.each([
  [8, 1, '13'], [3, 1, '33'], [4, 1, '25'], [0, 0, '0'], [undefined, 3, '0'], [3, null, '0'],
])('of %s, %s is %s percent', (total, part, text) => expect(getPercentage(total, part)).toBe(text))

it('knows the icon of a module, however its code is written', () => {
  expect(['prd', 'MNT', 'XYZ'].map(getIconByModule)).toEqual(['fa-line-chart', 'fa-wrench', ''])
})

it('hides the pages that a maintenance service of the own group shows already', () => {
  expect(hideCustomersPages('MFC', 'mnt-admin-requests')).toBe(false)
  vi.mocked(getOwnGroupInfoValue).mockReturnValue({ internalMaintenanceService: true } as Group)
  expect(hideCustomersPages('MFC', 'mnt-admin-requests')).toBe(true)
  expect(hideCustomersPages('MFC', 'customers')).toBe(false)
  expect(hideCustomersPages('MNT', 'mnt-admin-requests')).toBe(false)
})

it('orders assistants by role, first name and surname', () => {
  const assistant = (code: keyof typeof userTypes, firstName: string, surname: string) =>
    ({ role: { code: userTypes[code] }, user: { firstName, surname } })
  const sorted = [
    assistant('MNT_MANAGER', 'Bea', 'Neri'),
    assistant('PRD_OPERATOR', 'Ada', 'Neri'),
    assistant('MNT_OPERATOR', 'anna', 'Verdi'),
    assistant('MNT_OPERATOR', 'Anna', 'rossi'),
    assistant('ADMIN', 'Zoe', 'Neri'),
  ].sort(orderByUserRole)

  expect(sorted.map(({ user }) => `${user.firstName} ${user.surname}`))
    .toEqual(['Zoe Neri', 'Anna rossi', 'anna Verdi', 'Ada Neri', 'Bea Neri'])
  expect(orderByUserRole(sorted[0], undefined)).toBe(0)
})
