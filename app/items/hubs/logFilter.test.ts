import { expect, it } from 'vitest'
import { filterOf, type LogChoice, periodText } from './logFilter'

const noon = (day: number) => new Date(2024, 4, day, 12)

it.each<[string, LogChoice, string, object]>([
  ['a level', { level: 'WARN' }, '', { level: 'WARN' }],
  ['half a period', { level: 'TRACE', since: noon(2), until: null }, '', { level: 'TRACE' }],
  [
    'one day',
    { level: 'TRACE', since: noon(2), until: noon(2) },
    'May 2, 2024',
    {
      level: 'TRACE',
      since: noon(2).toISOString(),
      until: noon(2).toISOString(),
      since_timestamp: new Date(2024, 4, 2).getTime(),
      until_timestamp: new Date(2024, 4, 3).getTime() - 1,
    },
  ],
  [
    'several days',
    { level: 'INFO', since: noon(2), until: noon(4) },
    'May 2, 2024 - May 4, 2024',
    {
      level: 'INFO',
      since: noon(2).toISOString(),
      until: noon(4).toISOString(),
      since_timestamp: new Date(2024, 4, 2).getTime(),
      until_timestamp: new Date(2024, 4, 5).getTime() - 1,
    },
  ],
])('filters the log by %s', (_, choice, text, filter) => {
  expect(periodText(choice)).toBe(text)
  expect(filterOf(choice)).toStrictEqual(filter)
})
