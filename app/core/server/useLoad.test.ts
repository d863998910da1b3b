import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, effectScope, h, nextTick, provide, shallowRef } from 'vue'
import { dialogKey } from '../dialogs/dialogs'
import { toasts } from '../toasts/toasts'
import { ServerError } from './server'
import { countWrite, nextMoment, noteMoment, outOfDateSince, refreshAll } from './upToDate'
import { type Loaded, type LoadOptions, useLoad } from './useLoad'

const ask = vi.fn<() => Promise<number | null>>()
let screen = effectScope()
const open = (options?: LoadOptions<number | null>) => screen.run(() => useLoad(ask, options))!
const wait = (time = 0) => vi.advanceTimersByTimeAsync(time)
const slow = () => {
  const answer = Promise.withResolvers<number>()
  ask.mockReturnValueOnce(answer.promise)
  return answer
}
const lost = () => ask.mockRejectedValueOnce(new ServerError(-1))
const refused = (status = 409) => ask.mockRejectedValueOnce(new ServerError(status, { message: 'No' }))

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  toasts.length = 0
  screen = effectScope()
  ask.mockReset().mockImplementation(() => Promise.resolve(ask.mock.calls.length))
})
afterEach(() => {
  screen.stop()
  expect([vi.getTimerCount(), outOfDateSince.value]).toEqual([0, undefined])
  vi.useRealTimers()
})

it('loads at once, and then after every pause', async () => {
  const pause = shallowRef<number | null>(5000)
  const loaded = open({ every: () => pause.value })
  expect(loaded.loading).toBe(true)
  await wait(10_000)
  expect([loaded.value, loaded.loading]).toEqual([3, false])
  pause.value = null
  await wait(60_000)
  pause.value = 30_000
  await wait(30_000)
  expect(ask).toHaveBeenCalledTimes(4)
})

it('asks once for all that happens within half a second, and after a question that may have been too early', async () => {
  const first = slow()
  const loaded = open()
  for (let count = 0; count < 50; count++) loaded.refresh()
  await wait(500)
  expect(ask).toHaveBeenCalledTimes(1)
  first.resolve(1)
  await wait()
  expect([ask.mock.calls.length, loaded.value]).toEqual([2, 2])

  loaded.refresh()
  await loaded.load()
  await wait(1000)
  expect(ask).toHaveBeenCalledTimes(3)
})

it('lets whoever has asked again go on only once the newer answer is shown, and waits ten seconds at most', async () => {
  const loaded = open()
  await wait()
  const [first, second] = [slow(), slow()]
  const seen: unknown[] = []
  void loaded.load()
  await wait(9000)
  void loaded.load().then(() => seen.push(loaded.value))
  await wait(999)
  expect(ask).toHaveBeenCalledTimes(2)
  await wait(1)
  expect(ask).toHaveBeenCalledTimes(3)
  first.resolve(20)
  await wait()
  expect([loaded.value, seen]).toEqual([20, []])
  second.resolve(30)
  await wait()
  expect([loaded.value, loaded.loading, seen]).toEqual([30, false, [30]])
})

it.each([
  ['a save', () => countWrite(), 1],
  ['the answer to a save', (loaded: Loaded<number | null>) => (loaded.value = 50), 50],
])('never undoes %s with an answer that was asked for before', async (_, change, meanwhile) => {
  const loaded = open()
  await wait()
  const [old, current] = [slow(), slow()]
  void loaded.load()
  change(loaded)
  old.resolve(2)
  await wait()
  expect(loaded.value).toBe(meanwhile)
  current.resolve(51)
  await wait()
  expect([loaded.value, loaded.loading]).toEqual([51, false])
})

it('shows nothing about another record, and loads that one anew', async () => {
  const id = shallowRef(1)
  const loaded = open({ of: () => id.value })
  await wait()
  const [old, current] = [slow(), slow()]
  void loaded.load()
  id.value = 2
  await nextTick()
  old.resolve(99)
  await wait()
  expect(loaded.value).toBeUndefined()
  current.resolve(3)
  await wait()
  expect(loaded.value).toBe(3)
})

it('repeats what was lost every 30 seconds, and says from when the value is after ten', async () => {
  const loaded = open()
  await wait()
  lost()
  loaded.refresh()
  await wait(500)
  expect([loaded.value, loaded.failed, outOfDateSince.value, toasts.length]).toEqual([1, false, undefined, 0])
  await wait(10_000)
  expect(outOfDateSince.value).toBe(1_000_000)
  await wait(20_000)
  expect([loaded.value, outOfDateSince.value]).toEqual([3, undefined])
})

it('asks again after a failure even if the page has put in a value itself meanwhile', async () => {
  const loaded = open()
  await wait()
  lost()
  loaded.refresh()
  await wait(500)
  loaded.value = 50
  await wait(10_000)
  expect([loaded.value, outOfDateSince.value]).toEqual([50, 1_000_000])
  await wait(20_000)
  expect([loaded.value, outOfDateSince.value]).toEqual([3, undefined])
})

it('shows that it loads once a page has emptied it, but an empty one stays failed', async () => {
  const loaded = open()
  await wait()
  lost()
  loaded.refresh()
  await wait(500)
  loaded.value = undefined
  expect(loaded.failed).toBe(false)
  lost()
  await loaded.load()
  loaded.value = undefined
  expect(loaded.failed).toBe(true)
  await wait(30_000)
  expect(loaded.value).toBe(4)
})

it('tells what was refused: in its place, or in a toast where there is a value', async () => {
  refused()
  const loaded = open()
  await wait(60_000)
  expect([ask.mock.calls.length, loaded.failed, loaded.reason, toasts.length]).toEqual([1, true, expect.any(ServerError), 0])
  await loaded.load()
  refused()
  await loaded.load()
  expect([loaded.value, loaded.failed]).toEqual([2, false])
  expect(toasts).toMatchObject([{ text: 'No' }])
})

it('drops what was deleted, and shows it again once it is back', async () => {
  const loaded = open({ every: 5000 })
  await wait()
  refused(404)
  await wait(5000)
  expect(loaded).toMatchObject({ value: undefined, failed: true, isGone: true })
  await wait(5000)
  expect(loaded).toMatchObject({ value: 3, failed: false, isGone: false })
})

it('takes what its host has loaded, and each newer version of it', async () => {
  const known = shallowRef(50)
  const loaded = open({ known: () => known.value })
  await wait()
  expect([loaded.value, ask.mock.calls.length]).toEqual([50, 0])
  known.value = 60
  await wait()
  expect(loaded.value).toBe(60)
  refreshAll()
  await wait(500)
  expect(loaded.value).toBe(1)
})

it('goes on at its pace once there is something to ask for again, also if that is known already', async () => {
  const id = shallowRef<number | null>(null)
  const loaded = open({ of: () => id.value, known: () => id.value ?? undefined, every: 5000 })
  await wait(10_000)
  expect([loaded.value, loaded.loading, ask.mock.calls.length]).toEqual([undefined, false, 0])
  id.value = 50
  await wait()
  expect([loaded.value, ask.mock.calls.length]).toEqual([50, 0])
  await wait(5000)
  expect(loaded.value).toBe(1)
})

it('takes no row of a list that was asked for before its own answer', async () => {
  const moment = nextMoment()
  const rows = [{ speed: 1 }, { speed: 2 }, { speed: 3 }]
  noteMoment(rows, moment)
  const row = shallowRef(rows[0])
  const card = screen.run(() => useLoad(() => Promise.resolve({ speed: 9 }), { known: () => row.value }))!
  await card.load()
  row.value = rows[1]
  await nextTick()
  expect(card.value).toEqual({ speed: 9 })
  noteMoment(rows, nextMoment())
  row.value = rows[2]
  await nextTick()
  expect(card.value).toEqual({ speed: 3 })
})

it('replaces nothing in a dialog by itself, but repeats every 5 seconds what is missing', async () => {
  lost()
  let loaded: Loaded<number | null>
  const Form = defineComponent(() => {
    loaded = useLoad(ask)
    return () => h('i')
  })
  const app = createApp(
    defineComponent(() => {
      provide(dialogKey, {} as never)
      return () => h(Form)
    }),
  )
  app.mount(document.createElement('div'))
  await wait(5000)
  expect(loaded!.value).toBe(2)
  refreshAll()
  await wait(60_000)
  expect(ask).toHaveBeenCalledTimes(2)

  // Whoever asks for a newer one gets it; one answer serves all who wait.
  const answer = slow()
  const asked = Promise.all([loaded!.load(), loaded!.load()])
  refreshAll()
  answer.resolve(3)
  await asked
  await wait(60_000)
  expect([loaded!.value, ask.mock.calls.length]).toEqual([3, 3])
  app.unmount()
})
