import { expect, test } from 'vitest'
import { atTime, dateOf, faultOf, onDay, timeOf } from './dateTimes'

const at = (day: number, hours = 0, minutes = 0) => new Date(2021, 2, day, hours, minutes)

test.each([
  ['a first day starts at 00:00', onDay(at(10), undefined), at(10)],
  ['another day keeps the time', onDay(at(10), at(31, 8, 45)), at(10, 8, 45)],
  ['also in a shorter month', onDay(new Date(2021, 1, 28), at(31, 8)), new Date(2021, 1, 28, 8)],
  ['another time keeps the day', atTime('07:15:00', at(9, 8, 45)), at(9, 7, 15)],
  ['an emptied time is 00:00', atTime(null, at(9, 8, 45)), at(9)],
  ['a number is a date', dateOf(at(9).getTime()), at(9)],
  ['a stored text is a date', dateOf(JSON.parse(JSON.stringify(at(9))) as string), at(9)],
  ['a broken text is none', dateOf('yesterday'), undefined],
  ['nothing is none', dateOf(null), undefined],
])('%s', (_, date, expected) => expect(date).toEqual(expected))

test("a time without a day is today's", () => {
  expect(atTime('07:00:00', null).toDateString()).toBe(new Date().toDateString())
  expect(timeOf(null)).toBeNull()
})

const now = at(10, 9)
test.each<
  [string, since: Date | undefined, until: Date | undefined, latest: Date | undefined, isRequired: boolean, fault: string | undefined]
>([
  ['no range', undefined, undefined, now, false, undefined],
  ['no range where one is required', undefined, undefined, now, true, 'invalid_period'],
  ['half a range where one is required', at(1), undefined, now, true, 'invalid_period'],
  ['one moment', at(1), at(1), now, true, undefined],
  ['the wrong way round', at(9), at(8), now, false, 'invalid_period'],
  ['wrong by minutes', at(9, 7, 15), at(9, 7), now, false, 'invalid_period'],
  ['later today', at(9), at(10, 10), now, false, 'invalid_future_days'],
  ['until the end of today', at(9), at(10, 23, 59), now, false, undefined],
  ['later today, where the future is open', at(9), at(10, 10), undefined, false, undefined],
  ['only an end in the future', undefined, at(11), now, false, 'invalid_period'],
])('%s', (_, since, until, latest, isRequired, fault) => {
  expect(faultOf({ since, until }, latest, isRequired)).toBe(fault)
})
