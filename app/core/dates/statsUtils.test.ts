/*
 * Checks the keys, labels, file names and default ranges of the statistics' periods. Today is
 * fixed at 31 March 2021, a Wednesday in week 13, so each type has a current period to mark and a
 * known range to start from. Texts come from the real language files, loaded by `setLanguage`
 * where a test compares them literally.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  fromDateToIso,
  getChartFileName,
  getchartPeriodLabel,
  getLowerDate,
  getPeriodLabel,
  isSamePeriod,
  periodToString,
  type PeriodType,
  periodTypeConverter,
  setDefaultRange,
} from './statsUtils'
import { loadTexts, startTexts, t } from '../texts/translationsService'

const languages = { en: () => import('@/texts.en'), it: () => import('@/texts.it') }

async function setLanguage(language: string) {
  startTexts(languages, language)
  await loadTexts()
}

// The 31st is chosen well: a month earlier there is no such day, which the default range has to
// cope with.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2021, 2, 31, 15, 30) }))
afterEach(() => void vi.useRealTimers())

it.each<[PeriodType, Date, string]>([
  ['DAY', new Date(2020, 0, 5, 23, 59), '20200105'],
  ['WEEK', new Date(2021, 0, 1), '202053'],
  ['WEEK', new Date(2019, 11, 30), '202001'],
  ['MONTH', new Date(2019, 11, 30), '201912'],
])('%s of %s is %s', (type, date, key) => expect(fromDateToIso(type, date)).toBe(key))

it.each<[PeriodType, string, Date, string]>([
  ['DAY', '20210331', new Date(2021, 2, 31), '20210330'],
  ['WEEK', '202113', new Date(2021, 2, 29), '202112'],
  ['MONTH', '202103', new Date(2021, 2, 1), '202102'],
])('marks the %s in progress', (type, key, period, before) => {
  // The key becomes the date on which its period starts, other fields such as `count` pass
  // through, and the current period is drawn pale and dashed.
  expect(periodTypeConverter(type, { period: key, count: 3 })).toEqual({ period, count: 3, alpha: 0.4, dashLength: 4 })
  expect(periodTypeConverter(type, { period: before })).toMatchObject({ alpha: 1, dashLength: 0 })
  // With the third argument, the marks go to each entry of `ranking` instead of the row itself.
  expect(periodTypeConverter(type, { period: key, ranking: [{ value: 1 }] }, true)).toEqual({
    period,
    ranking: [{ value: 1, alpha: 0.4, dashLength: 4 }],
  })
  // Compared with `t` itself, so it holds in whichever language is loaded.
  expect(getchartPeriodLabel(type, period).lines).toContain(t('period_in_progress'))
})

it('names periods in the language of the texts', async () => {
  await setLanguage('en')
  const day = new Date(2020, 0, 5)
  const monday = new Date(2020, 0, 27)
  const range = [new Date(2020, 0, 1), new Date(2020, 11, 1)] as const

  expect([periodToString('DAY', day), periodToString('WEEK', monday), periodToString('MONTH', day)]).toEqual([
    '5 Jan 2020',
    'W05 2020',
    'Jan 2020',
  ])
  // The chart's title pads the day to two digits, unlike `periodToString`. These periods are over,
  // so there is no line about progress.
  expect(getchartPeriodLabel('DAY', day)).toEqual({ title: '05 Jan 2020', lines: [] })
  expect(getchartPeriodLabel('WEEK', monday)).toEqual({ title: 'W05 2020', lines: ['27/01/2020 - 02/02/2020'] })
  // The range is written as keys, which are the same in every language; only the name of the type
  // is translated. A single date gives a single key, and without a type the texts are used as they
  // are.
  expect(getChartFileName('OEE', 'MONTH', ...range)).toBe('OEE 202001-202012 Month')
  expect(getChartFileName('OEE', 'WEEK', monday)).toBe('OEE 202005 Week')
  expect(getChartFileName('Delta', null, '1 May', '3 May')).toBe('Delta 1 May-3 May')

  await setLanguage('it')
  expect([periodToString('DAY', day), periodToString('MONTH', day)]).toEqual(['5 Gen 2020', 'Gen 2020'])
  expect(getChartFileName('OEE', 'MONTH', ...range)).toBe('OEE 202001-202012 Mese')
})

it.each([
  ['202003', '202001', '202001'],
  ['202001', null, '202001'],
  [undefined, '202001', '202001'],
  [null, undefined, null],
])('of %s and %s, %s is the earlier', (first, second, lower) => expect(getLowerDate(first, second)).toBe(lower))

it.each<[PeriodType, string, string]>([
  ['DAY', '20210228', '20210331'],
  ['WEEK', '202053', '202113'],
  ['MONTH', '202003', '202103'],
])('starts a %s filter from %s to %s', (periodType, since, until) => {
  // The bounds `x` and `y` only show whether they are overwritten; the filter is changed in place.
  const filter = { periodType, since: 'x', until: 'y', isChangedPeriod: true }
  setDefaultRange(filter)
  expect(filter).toEqual({ periodType, since, until, isChangedPeriod: false })
})

it('says nothing about an unknown type', () => {
  const type = 'YEAR' as PeriodType
  const now = new Date()
  const filter = { periodType: type, since: 'x', until: 'y', isChangedPeriod: true }
  setDefaultRange(filter)

  // The bounds stay as they were, but the flag is cleared all the same.
  expect(filter).toEqual({ periodType: type, since: 'x', until: 'y', isChangedPeriod: false })
  expect([fromDateToIso(type, now), periodToString(type, now), getPeriodLabel(type), isSamePeriod(type, now)]).toEqual(['', '', '', false])
})
