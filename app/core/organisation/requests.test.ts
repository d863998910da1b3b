import { beforeEach, expect, it, vi } from 'vitest'
import { appConfig } from '../settings'
import * as ContactsService from './ContactsService'
import * as ManagementService from './ManagementService'
import * as UsersService from './UsersService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)
appConfig.serverPath = 'https://server'

beforeEach(() => fetched.mockReset().mockImplementation(() => Promise.resolve(new Response('{"results":[],"paginationInfo":{}}'))))

/** Casts a value to the branded identifier types. */
const id = (value: unknown) => value as never

it.each<[sent: string, call: () => Promise<unknown>, body?: object]>([
  ['GET core/users?editableOnly=true', () => UsersService.getEditableUsers({ pag: 0, search: '' })],
  [
    'GET core/users?activeAccount=false&pag=2&groupId=5&editableOnly=true',
    () => UsersService.getEditableUsers({ pag: 2 }, { activeAccount: false, unlockedAccount: null, roleId: [] }, id(5)),
  ],
  ['GET core/users?roleCode=USER.PRD.PRD_SUPERVISOR&roleCode=USER.PRD.PRD_OPERATOR&itemId=4', () => UsersService.getPrdUsers({}, id(4))],
  [
    'GET core/users?roleCode=USER.PRD.PRD_OPERATOR&itemId=4&itemId=5&categoryId=7',
    () => UsersService.getPrdOperators({}, id([4, 5]), id(7)),
  ],
  ['GET core/userCategories?search=shift', () => UsersService.searchCategories({ search: 'shift' }, '', false)],
  ['GET core/users/u7/itemsHierarchy?managed=false', () => UsersService.getItemsHierarchy(id('u7'))],
  ['GET core/users/u7/items?parentId=4&pag=1', () => UsersService.getChildrenAssociatedItems(id(4), id('u7'), { pag: 1 })],
  ['PUT core/users/u7/price', () => UsersService.updatePrice(id('u7'), null), { hourlyPrice: null }],
  ['PUT core/users/u7/deactivateAccount', () => UsersService.disableUser(id('u7')), {}],
  ['PUT auth/users/7/unlockAccount', () => UsersService.unlockUser(id(7)), {}],
  ['POST core/users', () => UsersService.saveUser({ firstName: 'Ann' }), { firstName: 'Ann' }],
  ['PUT core/users/u7', () => UsersService.saveUser({ id: id(3), vrkId: id('u7') }), { id: 3, vrkId: 'u7' }],
  ['PUT core/management/groups/g1/activation', () => ManagementService.enableGroup(id({ id: 1, vrkId: 'g1' })), {}],
  ['POST registry/contacts/3/points', () => ContactsService.saveAddressByContactId(id(3), { floor: '2' }), { floor: '2' }],
  ['PUT registry/contacts/3/points/9', () => ContactsService.saveAddressByContactId(id(3), { id: id(9) }), { id: 9 }],
])('%s', async (sent, call, body) => {
  await call()
  const [address, request] = fetched.mock.calls[0] as [string, { method: string; body?: string }]
  const path = address.replace(/^https:\/\/server\/(?:vorkanta-|q6e-)(\w+)(?:-web)?\/v1/, '$1')
  expect(`${request.method} ${path}`).toBe(sent)
  expect(request.body && JSON.parse(request.body)).toEqual(body)
})
