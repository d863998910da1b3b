/*
 * Runs `checkUpdate` on a simulated phone. Each case scripts the answers of `configure`, `fetch`
 * and `install`, then compares the journal of what the user saw and the two exported flags with
 * what it expects. Timers are simulated, so waits and the 30-second repeat take no real time; the
 * last test follows that repeat.
 */
import type { ContentUpdates, UpdateCheck } from './phone/updateCheck'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { checkUpdate, connectionError, nothingToUpdate } from './contentUpdateService'
import { replaceDevice } from './device'
import { fakeDevice } from './fakeDevice'

type Answer<Step extends keyof ContentUpdates> = Awaited<ReturnType<ContentUpdates[Step]>> | Error

/** Returns the next answer at each call; rejects with those that are errors. */
function answerWith<T>(answers: (T | Error)[]) {
  // Takes answers off the caller's own array, so a test can tell from what is left whether each
  // one was used. One call too many throws.
  return () => {
    const answer = answers.shift()
    if (answer === undefined) throw new Error('Asked too often')
    return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer)
  }
}

const failure = (code: string) => Object.assign(new Error('Something broke'), { code })
/**
 * The journal joins words with ` | `, and `t` returns its key, so these are text keys instead of
 * translations.
 */
const offered = 'alert | update_available | update_available_msg'
const installing = ['busy | update_in_progress', 'busy ends']

interface Case {
  what: string
  configure?: Answer<'configure'>[]
  fetch?: Answer<'fetch'>[]
  install?: Answer<'install'>[]
  isAndroid?: boolean
  sees?: string[]
  /**
   * With `waiting`, the check returns but sets neither flag, as when the user has been sent to the
   * store.
   */
  ends: 'finished' | 'connection error' | 'waiting'
  /**
   * Simulated milliseconds until the check ends; without it, the timing isn't tested.
   */
  after?: number
}

const cases: Case[] = [
  { what: 'content is current', fetch: ['nothingToUpdate'], ends: 'finished' },
  { what: 'no local descriptor', fetch: ['noLocalDescriptor'], ends: 'finished' },
  {
    what: 'package still unpacking',
    configure: ['contentNotInstalled', 'contentNotInstalled', 'configured'],
    fetch: ['nothingToUpdate'],
    ends: 'finished',
    after: 2000,
  },
  { what: 'descriptor address refused', configure: [failure('12')], ends: 'connection error' },
  { what: 'server out of reach', fetch: [failure('-1')], ends: 'connection error' },
  {
    what: 'Android app too old',
    fetch: ['buildTooLow'],
    ends: 'waiting',
    sees: ['alert | update_available | store_update_msg', 'link | https://play.example', 'busy | waiting_for_update'],
  },
  {
    what: 'iOS app too old',
    isAndroid: false,
    fetch: ['buildTooLow'],
    ends: 'waiting',
    sees: ['alert | update_available | store_update_msg', 'link | https://apps.example', 'busy | waiting_for_update'],
  },
  { what: 'update', fetch: ['downloaded'], install: ['installed'], sees: [offered, ...installing], ends: 'finished' },
  { what: 'nothing to install', fetch: ['downloaded'], install: ['nothingToInstall'], sees: [offered, ...installing], ends: 'finished' },
  {
    what: 'two failed installations',
    fetch: ['downloaded'],
    install: [failure('7'), failure('8'), 'installed'],
    ends: 'finished',
    sees: [
      offered,
      ...installing,
      'alert | update_failed | error_with_code7 | retry',
      ...installing,
      'alert | update_failed | error_with_code8 | retry',
      ...installing,
    ],
  },
]

const settings: UpdateCheck = {
  t: key => key,
  debug: () => {},
  descriptorUrl: 'https://server.example/vorkanta-app/chcp.json',
  serverPath: 'https://server.example',
  playStoreUrl: 'https://play.example',
  appStoreUrl: 'https://apps.example',
  isAwaited: () => true,
}

beforeEach(() => {
  vi.useFakeTimers()
  // The flags belong to the module, so they would carry over from one case to the next.
  nothingToUpdate.value = connectionError.value = false
})
// Also discards the repeat that a case with a connection error has scheduled.
afterEach(() => void vi.useRealTimers())

it.each(cases)(
  '$what: $ends',
  async ({ configure = ['configured'], fetch = [], install = [], isAndroid = true, sees = [], ends, after = 0 }) => {
    const updates = { configure: answerWith(configure), fetch: answerWith(fetch), install: answerWith(install) }
    const { device, journal } = fakeDevice({ isAndroid, isIos: !isAndroid, contentUpdates: () => Promise.resolve(updates) })
    replaceDevice(device)
    const hasEnded = () => nothingToUpdate.value || connectionError.value

    const check = checkUpdate(settings)
    if (after) {
      // For 2000, the check must still be running at 1999 ms and has to end with the next one.
      await vi.advanceTimersByTimeAsync(after - 1)
      expect(hasEnded()).toBe(false)
      await vi.advanceTimersByTimeAsync(1)
    }
    await check

    expect(journal).toEqual(sees)
    expect({ nothingToUpdate: nothingToUpdate.value, connectionError: connectionError.value }).toEqual({
      nothingToUpdate: ends === 'finished',
      connectionError: ends === 'connection error',
    })
    // The arrays are emptied by use, so a leftover means that a step was called less often than
    // expected.
    expect([configure, fetch, install]).toEqual([[], [], []])
  },
)

it.each([true, false])('retries an unreachable server only while the login waits for it: %s', async isAwaited => {
  const fetch = vi.fn(answerWith<'nothingToUpdate'>([failure('-1'), failure('-1'), 'nothingToUpdate']))
  const updates = { configure: () => Promise.resolve('configured' as const), fetch, install: answerWith([]) }
  replaceDevice(fakeDevice({ contentUpdates: () => Promise.resolve(updates) }).device)
  await checkUpdate({ ...settings, isAwaited: () => isAwaited })
  // Long enough for two repeats. When awaited, the checks at 0 and 30,000 ms fail and the one at
  // 60,000 ms succeeds, which makes 3 calls. Otherwise the timer fires at 30,000 ms but starts no
  // check, and the error stays.
  await vi.advanceTimersByTimeAsync(60_000)
  expect([fetch.mock.calls.length, nothingToUpdate.value, connectionError.value]).toEqual(isAwaited ? [3, true, false] : [1, false, true])
})
