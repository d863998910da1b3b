import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useItem } from './useItem'

const lathe = { item: { name: 'Lathe', type: 'GENERIC' }, modulesInfo: { tel: { telemetrized: false }, mnt: {}, prd: null } }
const answer = (status: number, body: object) => new Response(JSON.stringify(body), { status })
const tell = vi.fn()
const ask = vi.fn<typeof fetch>()

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', ask)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.resetAllMocks()
})

it('shows why a code is refused, and retries it only after a pause', async () => {
  const item = useItem({}, tell)
  await item.show('hello')
  expect(tell).toHaveBeenLastCalledWith('invalid_qrcode')

  ask.mockResolvedValueOnce(answer(403, { code: 32 })).mockResolvedValueOnce(answer(200, lathe))
  await item.show('vorkanta-1-7')
  await item.show('vorkanta-1-7')
  expect(tell).toHaveBeenLastCalledWith('unauthorized_item')
  expect(ask).toHaveBeenCalledOnce()
  expect(item.isLoading.value).toBe(false)

  vi.advanceTimersByTime(5000)
  await item.show('vorkanta-1-7')
  expect(item.modules.value).toEqual(['mnt', 'tel'])
  expect(item.module.value).toBe('mnt')
})

it('ignores answers that arrive after the marker has disappeared', async () => {
  const item = useItem({}, tell)
  const late = Promise.withResolvers<Response>()
  ask.mockReturnValueOnce(late.promise).mockReturnValueOnce(new Promise(() => {}))
  const first = item.show('vorkanta-1-7')
  item.clear()
  void item.show('vorkanta-1-8')
  late.resolve(answer(200, lathe))
  await first
  expect(item.recap.value).toBeUndefined()
  expect(item.isLoading.value).toBe(true)
})
