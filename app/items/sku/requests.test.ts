/*
 * Checks which HTTP requests the SKU services send, by replacing the global `fetch` and reading
 * the method, address and body of its first call. A table covers the JSON requests, one row per
 * call; a separate test covers the upload of a file.
 */
import type { Sku } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { appConfig } from '@/core/settings'
import { getSkuFamily } from './SkuFamilyService'
import { skuAssImport } from './files/SkuImportExportService'
import * as SkuService from './SkuService'

const fetched = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', fetched)
appConfig.serverPath = 'https://server'

// The body of a `Response` can be read only once, so each call gets a new one. The reset also
// drops earlier calls, which lets every test find its own request at index 0.
beforeEach(() => fetched.mockReset().mockImplementation(() => Promise.resolve(new Response('{"results":[],"paginationInfo":{}}'))))

/**
 * Changes the type only; the value reaches the service as it is.
 */
const id = (value: unknown) => value as never
const sku = { id: 7, code: 'P20' } as unknown as Sku

// Empty filters leave no parameter: `lineId: []` and `active: null` are missing from the
// addresses, while `active: false` is sent. Several ids repeat the name, as in
// `familyId=3&familyId=5`.
it.each<[sent: string, call: () => Promise<unknown>, body?: object]>([
  ['GET sku', () => SkuService.getSkuList()],
  [
    'GET sku?familyId=3&familyId=5&active=false&pag=2&lim=15&search=pump',
    () => SkuService.getSkuList({ pag: 2, lim: 15, search: 'pump' }, { familyId: id([3, 5]), lineId: [], active: false }),
  ],
  [
    'GET sku?lineId=4&roleCode=USER.PRD.PRD_MANAGER',
    () => SkuService.getSkuList({}, { lineId: id(4), active: null, roleCode: 'USER.PRD.PRD_MANAGER' }),
  ],
  ['POST sku', () => SkuService.saveSku({ images: [], conversionFactor: 1 }), { images: [], conversionFactor: 1 }],
  ['PUT sku/7', () => SkuService.saveSku(sku), sku],
  ['PUT sku/7/activation', () => SkuService.enableSku(sku.id), {}],
  ['PUT sku/7/deactivation', () => SkuService.disableSku(sku.id), {}],
  ['PUT sku/7/lines', () => SkuService.saveLineAssociations(sku), sku],
  ['PUT sku/7/bom', () => SkuService.saveBom(sku.id, { items: [] }), { items: [] }],
  ['GET skuFamilies?search=', () => getSkuFamily()],
  ['GET skuFamilies?search=cup&lim=10&pag=1', () => getSkuFamily('cup', 10)],
])('%s', async (sent, call, body) => {
  await call()
  const [address, request] = fetched.mock.calls[0] as [string, { method: string; body?: string }]
  expect(`${request.method} ${address.replace('https://server/vorkanta-sku/v1/', '')}`).toBe(sent)
  // A GET has no third column, so `request.body` must be undefined as well; `&&` keeps it away
  // from `JSON.parse`.
  expect(request.body && JSON.parse(request.body)).toEqual(body)
})

it('uploads a file unchanged', async () => {
  const file = new File(['"Code"'], 'lines.csv')
  await skuAssImport(file, false)
  const [address, { body }] = fetched.mock.calls[0] as [string, { body: FormData }]
  // Here the mode travels in the address, not in the form.
  expect(address).toMatch(/\/files\/skuLineAssociations\?integration=false$/)
  expect(await (body.get('file') as File).text()).toBe('"Code"')
})
