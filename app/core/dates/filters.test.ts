/*
 * Checks the texts for period keys, past times and durations against a fixed moment, 7 February
 * 2024, 14:03:20.5. Texts come from the real language files, so a language has to be loaded before
 * the first test, and a test that changes it must restore English for the ones after it.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { loadTexts, startTexts } from '../texts/translationsService'
import { durationTime, elapsedTime, isoDayToString, isoMonthToString, isoWeekToString } from './filters'

const languages = { en: () => import('@/texts.en'), it: () => import('@/texts.it') }
const now = new Date(2024, 1, 7, 14, 3, 20, 500)

async function setLanguage(language: string) {
  startTexts(languages, language)
  await loadTexts()
}

beforeAll(() => setLanguage('en'))
// Only `Date` is faked; loading the texts still runs on real timers.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now }))
afterEach(() => void vi.useRealTimers())

it('writes the keys of periods', () => {
  // The last day of week 53 of 2020 falls in January 2021.
  expect([
    isoWeekToString('202405'),
    isoWeekToString('202405', 'start'),
    isoWeekToString('202405', 'end'),
    isoWeekToString('202053', 'end'),
  ]).toEqual(['W05 2024', '29 January 2024', '4 February 2024', '3 January 2021'])
  expect([isoMonthToString('202402'), isoDayToString('20240205')]).toEqual(['February 2024', '5 February 2024'])
  expect([isoWeekToString(null), isoMonthToString(''), isoDayToString(undefined), isoDayToString('broken')]).toEqual(['', '', '', ''])
})

it('is drawn again in another language', async () => {
  const month = computed(() => isoMonthToString('202402'))
  expect(month.value).toBe('February 2024')

  // Not awaited at first: until the new texts have arrived, the month stays in English.
  const change = setLanguage('it')
  expect(month.value).toBe('February 2024')
  await change
  expect(month.value).toBe('Febbraio 2024')
  await setLanguage('en')
})

const minute = 60_000
const hour = 60 * minute

it.each([
  [-5 * minute, 'a few seconds ago'],
  [59_000, 'a few seconds ago'],
  [minute, 'a minute ago'],
  [12 * minute, '12 minutes ago'],
  [119 * minute, 'an hour ago'],
  [5 * hour, '5 hours ago'],
  [47 * hour, 'yesterday at 15:03'],
  [48 * hour, '5 Feb - 14:03'],
])('tells what was %i ms ago: %s', (ago, text) => expect(elapsedTime(now.getTime() - ago)).toBe(text))

it.each([
  [0, 3_725_000, undefined, '1h 2m 5s'],
  [0, 3_725_000, 2, '1h 2m '],
  [0, 90_000_000, undefined, '25h '],
  [now.getTime() - minute, null, undefined, '1m '],
  [undefined, now.getTime() + minute, undefined, '1m '],
  [now, new Date(0), undefined, '0s'],
  [null, 5000, undefined, ''],
  [new Date(Number.NaN), 5000, undefined, ''],
])('writes the span from %s to %s', (start, end, limit, text) => expect(durationTime(start, end, limit)).toBe(text))

it('gives nothing for a missing time', () => {
  expect([elapsedTime(null), elapsedTime(new Date(Number.NaN))]).toEqual(['', ''])
})
