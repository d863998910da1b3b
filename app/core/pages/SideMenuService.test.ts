import type { Group } from '../organisation/records'
import { expect, it, vi } from 'vitest'
import { getOwnGroupInfoValue } from '../organisation/GroupService'
import { getIconByModule } from './moduleIcon'
import { addModule, hideCustomersPages } from './SideMenuService'

vi.mock('../organisation/GroupService', () => ({ getOwnGroupInfoValue: vi.fn(() => null) }))

it('knows the icon of a module, however its code is written', () => {
  addModule({ pages: [], menu: { code: 'PRD', icon: 'fa-line-chart', entries: [] } })
  addModule({ pages: [], menu: { code: 'MNT', icon: 'fa-wrench', entries: [] } })
  expect(['prd', 'MNT', 'XYZ'].map(getIconByModule)).toEqual(['fa-line-chart', 'fa-wrench', ''])
})

it('hides the pages that a maintenance service of the own group shows already', () => {
  expect(hideCustomersPages('MFC', 'mnt-admin-requests')).toBe(false)
  vi.mocked(getOwnGroupInfoValue).mockReturnValue({ internalMaintenanceService: true } as Group)
  expect(hideCustomersPages('MFC', 'mnt-admin-requests')).toBe(true)
  expect(hideCustomersPages('MFC', 'customers')).toBe(false)
  expect(hideCustomersPages('MNT', 'mnt-admin-requests')).toBe(false)
})
