import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { toasts } from '../toasts/toasts'
import { autosaved } from './autosaved'

interface Panel {
  view: string
  charts: { id: string; filter: [string] }[]
}
const chart = (id: string, filter: string): Panel['charts'][number] => ({ id, filter: [filter] })

let onServer: Panel | undefined
/** What happens to the next writes: without an entry they succeed. */
let faults: ('lost before' | 'lost after' | 'refused')[] = []
const write = vi.fn((panel: Panel) => {
  const fault = faults.shift()
  if (fault === 'refused') return Promise.reject(new ServerError(400, { message: 'No' }))
  if (fault !== 'lost before') onServer = panel
  return fault ? Promise.reject(new ServerError(-1)) : Promise.resolve()
})
const open = () => autosaved(() => Promise.resolve(structuredClone(onServer)), write)

beforeEach(() => {
  vi.useFakeTimers()
  write.mockClear()
  toasts.length = 0
  faults = []
  onServer = { view: 'BOX', charts: [chart('OEE 1', 'week'), chart('SCRAPS 1', 'week')] }
})
afterEach(() => void vi.useRealTimers())

it('joins what two windows have changed', async () => {
  const [one, other] = [open(), open()]
  const [mine, theirs] = [(await one.load())!, (await other.load())!]
  await one.save({ ...mine, charts: [chart('OEE 1', 'month'), mine.charts[1]!] })
  await other.save({ ...theirs, charts: [theirs.charts[0]!, chart('SCRAPS 1', 'day')] })
  await one.save({ view: 'LIST', charts: [chart('OEE 1', 'month'), mine.charts[1]!] })
  expect(onServer).toEqual({ view: 'LIST', charts: [chart('OEE 1', 'month'), chart('SCRAPS 1', 'day')] })
})

it.each(['lost before', 'lost after'] as const)(
  'keeps a change that was %s the server had it, also when it is loaded again',
  async fault => {
    const { load, save } = open()
    const shown = (await load())!
    faults = [fault, 'lost before']
    await save({ ...shown, view: 'LIST' })
    expect(await load()).toMatchObject({ view: 'LIST' })
    await vi.advanceTimersByTimeAsync(9000)
    expect(write).toHaveBeenCalledTimes(1)
    await vi.advanceTimersByTimeAsync(20_000)
    expect(onServer).toMatchObject({ view: 'LIST' })
    expect(write.mock.calls.length).toBeLessThan(4)

    // What was taken back stays so, though the first version got through.
    faults = []
    await save(shown)
    expect([onServer, toasts]).toEqual([shown, []])
  },
)

it('saves one version after the other, and leaves out those in between', async () => {
  const { load, save } = open()
  const shown = (await load())!
  const slow = Promise.withResolvers<void>()
  write.mockImplementationOnce(async panel => {
    await slow.promise
    onServer = panel
  })
  const saves = ['A', 'B', 'C'].map(view => save({ ...shown, view }))
  await vi.advanceTimersByTimeAsync(0)
  saves.push(save({ ...shown, view: 'D' }), save({ ...shown, view: 'E' }))
  slow.resolve()
  await Promise.all(saves)
  await vi.advanceTimersByTimeAsync(0)
  expect(write.mock.calls.map(([{ view }]) => view)).toEqual(['C', 'E'])
  expect(onServer).toMatchObject({ view: 'E' })
})

it('tells of a refusal once, and tries again with the next change', async () => {
  const { load, save } = open()
  const shown = (await load())!
  faults = ['refused']
  await save({ ...shown, view: 'LIST' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect([write.mock.calls.length, toasts.length, (await load())?.view]).toEqual([1, 1, 'LIST'])
  await save({ view: 'LIST', charts: [] })
  expect(onServer).toEqual({ view: 'LIST', charts: [] })
})

it('stores a first version only where there is none', async () => {
  const first = { view: 'BOX', charts: [] }
  onServer = undefined
  const { load, save } = open()
  expect(await load()).toBeUndefined()
  await save(first)
  expect(onServer).toEqual(first)

  const late = open()
  onServer = undefined
  await late.load()
  const theirs = (onServer = { view: 'LIST', charts: [chart('OEE 1', 'day')] })
  await late.save(first)
  expect(onServer).toEqual(theirs)
})
