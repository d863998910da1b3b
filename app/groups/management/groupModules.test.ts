/*
 * Checks that toggleModule adds or removes a module's entry in place, and that switching off MNT
 * also clears both service flags, while other modules leave them alone.
 */
import { expect, it } from 'vitest'
import { toggleModule } from './groupModules'

const both = { internalMaintenanceService: true, serviceSupplier: true }
const neither = { internalMaintenanceService: false, serviceSupplier: false }

it.each([
  ['on', 'WRH', { modules: {} }, { modules: { WRH: {} } }],
  ['on where the server has sent an empty entry', 'WRH', { modules: { WRH: null } }, { modules: { WRH: {} } }],
  ['off', 'WRH', { modules: { WRH: {}, PRC: {} }, ...both }, { modules: { PRC: {} }, ...both }],
  ['off with its two services', 'MNT', { modules: { MNT: {}, PRD: {} }, ...both }, { modules: { PRD: {} }, ...neither }],
  ['on without its two services', 'MNT', { modules: {}, ...neither }, { modules: { MNT: {} }, ...neither }],
] as const)('switches a module %s', (_, code, group, expected) => {
  // Works on a copy, because toggleModule changes the group it is given.
  const edited = structuredClone(group)
  toggleModule(edited, code)
  // Strict, so that a removed module has to be gone: toEqual would also accept a key left with the
  // value undefined.
  expect(edited).toStrictEqual(expected)
})
