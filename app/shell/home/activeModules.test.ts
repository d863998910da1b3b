/*
 * Checks which modules `activeModules` offers for the enabled ones, depending on whether the group
 * supplies services and the user is an administrator.
 */
import type { ModuleCode } from '@/core/constants'
import { expect, it } from 'vitest'
import { activeModules } from './activeModules'

// PRC is enabled in the second row and also implied by PRD, yet appears once. MFC needs MNT, a
// supplier and an administrator together.
it.each<[what: string, enabled: ModuleCode[], serviceSupplier: boolean, isAdmin: boolean, offered: ModuleCode[]]>([
  ['nothing', [], true, true, []],
  ['production with its orders, once', ['WRH', 'PRD', 'PRC', 'DCTX'], false, true, ['DCTX', 'PRC', 'PRD', 'WRH']],
  ['maintenance for customers to the administrator of their supplier', ['MNT'], true, true, ['MFC', 'MNT']],
  ['only the own maintenance to others there', ['MNT'], true, false, ['MNT']],
  ['only the own maintenance where no customers are served', ['MNT'], false, true, ['MNT']],
])('offers %s', (_, enabled, serviceSupplier, isAdmin, offered) => {
  const modules = Object.fromEntries(enabled.map(code => [code, { usedUsersNumber: 0 }]))
  expect(activeModules({ modules, serviceSupplier }, isAdmin)).toEqual(offered)
})
