import type { ImageId } from '../ids'
import { beforeEach, expect, it } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { getImageById } from '../organisation/ImagesService'
import { storeUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { authorisedLink, fillAddress, getAuthResourcePath, getClientIdByDevice, getModuleResourcePath, getResourcePath } from './restUtils'

beforeEach(() => {
  localStorage.clear()
  appConfig.serverPath = 'https://server'
})

it('knows the address of every service', () => {
  expect(getResourcePath('groups/ownGroup')).toBe('https://server/vorkanta-core/v1/groups/ownGroup')
  expect(getAuthResourcePath('refreshToken')).toBe('https://server/q6e-auth-web/v1/refreshToken')
  expect(getModuleResourcePath('sku', 'files/sku')).toBe('https://server/vorkanta-sku/v1/files/sku')
})

it.each([
  ['a/:id', { id: 12 }, 'a/12'],
  ['a/:id', {}, 'a'],
  ['a/:id/b/:other', { other: 'x', id: null }, 'a/b/x'],
  ['a', { list: [1, 2], none: null, gone: undefined, no: false, empty: [] }, 'a?list=1&list=2&no=false'],
  ['a/:id', { id: '12?x=1', search: 'a & b' }, 'a/12%3Fx%3D1?search=a%20%26%20b'],
  ['a/:id', { id: '../users/7' }, 'a/..%2Fusers%2F7'],
])('fills %s with %o', (address, values, filled) => {
  expect(fillAddress(address, values)).toBe(filled)
})

it.each(['', '.', '..'])('refuses "%s" as a part of an address', id => {
  expect(() => fillAddress('items/:id', { id })).toThrow(RangeError)
})

it('puts the session into links for pictures, and makes none without a session', () => {
  expect(getImageById(7 as unknown as ImageId)).toBe('')
  storeUser({ accessToken: 'tok', tokenExpirationTimestamp: 1, roles: [], group: { id: 1 as never } })
  expect(getImageById(null)).toBe('')
  expect(getImageById(7 as unknown as ImageId, 'LARGE')).toBe(
    'https://server/vorkanta-core/v1/images/7/file?Accept-Language=en&Authorization=tok&ClientID=1&size=LARGE',
  )
  expect(authorisedLink('x', {}, 'other', 'it')).toBe('x?Accept-Language=it&Authorization=other&ClientID=1')
})

it.each([
  ['2', { isAndroid: true, isIos: false }],
  ['3', { isAndroid: false, isIos: true }],
])('calls itself client %s as %o', (id, platform) => {
  replaceDevice(fakeDevice(platform).device)
  expect(getClientIdByDevice()).toBe(id)
})
