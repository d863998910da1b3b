import { expect, it, vi } from 'vitest'
import { effectScope, shallowRef, watch } from 'vue'
import { isRefusal, ServerError } from './server'
import { countWrite, refreshAll } from './upToDate'
import { useLoad } from './useLoad'

interface Answer {
  record: string
  page: number
  version: number
}
const pass = (time: number) => vi.advanceTimersByTimeAsync(time)
const later = (time: number) => new Promise(resolve => setTimeout(resolve, time))

/** Random numbers that are the same for the same seed, so that a failure can be repeated. */
const randomFrom = (seed: number) => () => {
  seed = (seed + 0x6d2b79f5) | 0
  let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
  mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
}

/** Loads, saves, failures, late answers, other records and pages in random order, and what has to hold in any order. */
async function play(seed: number) {
  const random = randomFrom(seed)
  const oneOf = <Choice>(...choices: Choice[]) => choices[Math.floor(random() * choices.length)]!
  const delay = () => oneOf(0, 0, 50, 400, 3000, 9000, 20_000) * random()

  const stored: Record<string, number> = { A: 1, B: 1 }
  const seen: Record<string, number> = { A: 0, B: 0 }
  const record = shallowRef<string | null>('A')
  const page = shallowRef(1)
  const [once, every] = oneOf([true], [false], [false, 5000])
  let [isCalm, isLeft, isSaving, isAssigning] = [false, false, false, false]
  let waiting = 0
  let latest: { key: string; sentAt: number } | undefined
  /** When a question has failed and nothing else has happened since it was sent. */
  let failedAt = -Infinity
  let happened = 0
  /** Collected, since the program catches what is thrown within a question or a watcher. */
  const broken = new Set<string>()
  const rule = (text: string, holds: boolean) => void (holds || broken.add(text))

  async function ask(): Promise<Answer> {
    const asked = { record: record.value!, page: page.value }
    const [key, now, before] = [JSON.stringify(asked), performance.now(), happened]
    const question = { key, sentAt: now }
    rule('A page that was left asks for nothing', !isLeft)
    rule('Without a subject there is nothing to ask for', record.value !== null)
    rule('A repetition waits ten seconds for the same question', latest?.key !== key || now - latest.sentAt > 9990)
    rule('Nothing repeats at once what has just failed', now - failedAt > 4990)
    latest = question
    await later(isCalm ? 0 : delay())
    const answer = { ...asked, version: stored[asked.record]! }
    const failure = isCalm
      ? undefined
      : oneOf(undefined, undefined, undefined, new ServerError(-1), new ServerError(409, {}), new ServerError(404, {}))
    await later(isCalm ? 0 : delay())
    const isLatest = latest === question
    if (isLatest) latest = undefined
    if (!failure) return answer
    if (isLatest && before === happened) failedAt = performance.now()
    throw failure
  }

  const screen = effectScope()
  const loaded = screen.run(() => useLoad(ask, { of: () => record.value, page: () => page.value, once, every }))!
  watch(
    () => loaded.value,
    (now, before) => {
      if (!now) return
      rule('The answer to an earlier question is never shown', isAssigning || (now.record === record.value && now.page === page.value))
      rule('Nothing older replaces something newer', now.version >= seen[now.record]!)
      rule('What is loaded once never replaces itself', !once || !before || before.record !== now.record || waiting > 0 || isAssigning)
      seen[now.record] = now.version
    },
    { flush: 'sync' },
  )

  async function save() {
    if (isSaving || !record.value) return
    isSaving = true
    const saved = record.value
    await later(delay())
    const version = ++stored[saved]!
    await later(delay())
    countWrite()
    happened++
    failedAt = -Infinity
    isSaving = false
    if (saved !== record.value || !loaded.value || random() < 0.5) return loaded.refresh()
    assign({ version })
  }
  /** What a page puts in itself, such as the answer to a save. */
  function assign(changes: Partial<Answer> = {}) {
    isAssigning = true
    if (loaded.value) loaded.value = { ...loaded.value, ...changes }
    isAssigning = false
  }
  /** Somebody else has saved, while no answer is on its way that could be older than it seems. */
  function notice() {
    if (isSaving || latest || !record.value) return
    stored[record.value]!++
    loaded.refresh()
  }
  async function load() {
    waiting++
    await loaded.load()
    waiting--
  }

  for (let step = 0; step < 25; step++) {
    happened++
    failedAt = -Infinity
    oneOf(
      () => void load(),
      () => void load(),
      () => void save(),
      () => void save(),
      () => loaded.refresh(),
      () => assign(),
      notice,
      () => refreshAll(),
      () => (record.value = oneOf('A', 'B', null)),
      () => (page.value = oneOf(1, 2)),
    )()
    await pass(delay())
  }

  // In the end everything that wasn't refused is up to date by itself, and nobody waits any more.
  await pass(60_000)
  isCalm = true
  happened++
  failedAt = -Infinity
  record.value ??= 'A'
  await pass(60_000)
  if (isRefusal(loaded.reason)) void load()
  await pass(60_000)
  expect([...broken]).toEqual([])
  expect([loaded.value?.record, waiting, loaded.loading, loaded.failed]).toEqual([record.value, 0, false, false])
  if (!once) expect(loaded.value?.version).toBe(stored[record.value])

  void load()
  screen.stop()
  isLeft = true
  await pass(60_000)
  expect([waiting, vi.getTimerCount(), [...broken]]).toEqual([0, 0, []])
}

it('keeps its rules in a thousand random sequences', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockReturnValue()
  for (let seed = 0; seed < 1000; seed++)
    await play(seed).catch((error: unknown) => {
      throw new Error(`Sequence ${seed}`, { cause: error })
    })
  vi.useRealTimers()
}, 60_000)
