/*
 * Checks that expanded branches survive a restart through local storage and that unusable stored
 * data counts as nothing open. Clearing the storage and the module registry before each test keeps
 * both copies of the state, stored and in memory, from leaking between tests.
 */
import type { GroupVrkId, ItemId } from '@/core/ids'
import { beforeEach, expect, test, vi } from 'vitest'

const branch = 12 as ItemId
const customer = 'C7' as GroupVrkId
const start = () => import('./ItemsTreeViewService')
beforeEach(() => {
  localStorage.clear()
  vi.resetModules()
})

test('open branches outlast the program, each tree by itself', async () => {
  const before = await start()
  before.addItem(null, branch)
  before.addItem(customer, branch)
  before.removeItem(null, branch)
  expect(JSON.parse(localStorage.getItem('vorkanta-items-tree-view')!)).toEqual({ own: {}, cidC7: { id12: true } })

  // Discards the copy in memory, so the next import has to read what was stored.
  vi.resetModules()
  const { contains } = await start()
  expect([contains(null, branch), contains(customer, branch), contains('C8' as GroupVrkId, branch)]).toEqual([false, true, false])
})

// The texts are incomplete JSON, an array, and a tree that isn't a record.
test.each(['{', '[1]', '{"own":3}'])('starts with nothing open after %s', async broken => {
  localStorage.setItem('vorkanta-items-tree-view', broken)
  const { addItem, contains } = await start()
  expect(contains(null, branch)).toBe(false)
  addItem(null, branch)
  expect(contains(null, branch)).toBe(true)
})
