import { beforeEach, expect, it, vi } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { storeUser } from '@/core/session/storedSession'
import { appConfig } from '@/core/settings'
import { queryOf } from './movements/movementsFilter'
import { getMovements } from './WrhMovementService'
import { openDdt, searchProducts, searchTypes } from './WrhWarehousesService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)
appConfig.serverPath = 'https://server'

const answer = JSON.stringify({ id: 1, results: [], paginationInfo: {} })
beforeEach(() => fetched.mockReset().mockImplementation(() => Promise.resolve(new Response(answer))))

/** The tests don't depend on the format of ids. */
const id = (value: unknown) => value as never
const conditions = [
  { name: 'Diameter', operator: '>', value: '7' },
  { name: 'Colour', operator: '!=', value: 'red' },
] as const

it.each<[sent: string, call: () => Promise<unknown>, body?: object]>([
  ['POST products/search?pag=1&lim=12', () => searchProducts({ pag: 1, lim: 12, search: '' }), { attributes: [] }],
  [
    'POST products/search?code=RM&search=bar&warehouseId=4',
    () => searchProducts({ search: 'bar' }, { code: 'RM', attributes: [...conditions] }, id(4)),
    { attributes: conditions },
  ],
  // The server treats an empty field as missing.
  ['POST products/search?code=', () => searchProducts({}, { code: '' }), { attributes: [] }],
  ['GET warehouseTypes', () => searchTypes()],
  ['GET movements?pag=2&lim=15&sortOrder=DESC', () => getMovements({ pag: 2, lim: 15 }, queryOf({ since: null }))],
  // A stored filter holds its dates as strings.
  [
    'GET movements?type=OUT&fromTs=1000&toTs=2000&productId=7&customerUUID=9&sortOrder=DESC',
    () =>
      getMovements(
        {},
        queryOf({
          type: 'OUT',
          since: new Date(1000),
          until: '1970-01-01T00:00:02.000Z',
          product: id({ id: 7 }),
          customer: id({ id: 9 }),
          supplier: null,
        }),
      ),
  ],
])('%s', async (sent, call, body) => {
  await call()
  const [address, request] = fetched.mock.calls[0] as [string, { method: string; body?: string }]
  expect(`${request.method} ${address}`).toBe(sent.replace(' ', ' https://server/vorkanta-warehouse/v1/'))
  expect(request.body && JSON.parse(request.body)).toEqual(body)
})

it('encodes the id and token in the address of a transport document', () => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  appConfig.pdfViewerUrl = 'https://server/vorkanta-app/#/pdf-viewer'
  storeUser({ accessToken: 'a+b&c', tokenExpirationTimestamp: 1, roles: [], group: { id: id(1) } })
  openDdt(id('5/../6'))
  expect(JSON.stringify(journal)).toContain('https://server/vorkanta-app/#/pdf-viewer?deliveryNoteId=5%2F..%2F6&token=a%2Bb%26c&langId=en')
})
