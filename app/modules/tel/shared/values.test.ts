import { beforeAll, expect, it } from 'vitest'
import { loadTexts, setCurrent, startTexts } from '@/core/texts/translationsService'
import { colorOf, getChartTitle, telValuetype, writeValue } from './values'

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en'), it: () => import('@/texts.it') }, 'en')
  await loadTexts()
})

it.each([
  [3.14159265, '3.1416'],
  [2.5, '2.5'],
  [0, '0'],
  [false, 'false'],
  ['P-880', 'P-880'],
  ['', ''],
  [null, '-'],
  [undefined, '-'],
])('writes %j as %s', (value, text) => expect(writeValue(value)).toBe(text))

const [blue, red] = [
  { description: 'A', min: 0, max: 10, color: 'blue' },
  { description: 'B', min: 5, max: null, color: 'red' },
]
it.each([
  [
    [blue, red],
    [
      [3, 'blue'],
      [7, 'red'],
      [10, 'red'],
      [12, 'red'],
      [0, 'blue'],
      [-1, undefined],
    ],
  ],
  [
    [{ description: 'C', min: 4, max: 4, color: 'green' }],
    [
      [4, 'green'],
      [4.1, undefined],
    ],
  ],
  [
    [{ description: 'D', max: 0, color: 'grey' }],
    [
      [-5, 'grey'],
      [0, 'grey'],
      [1, undefined],
      ['0', undefined],
    ],
  ],
])('finds the threshold of a value among %j', (thresholds, cases) => {
  expect(cases.map(([value]) => colorOf(value, thresholds))).toEqual(cases.map(([, color]) => color))
})

it('translates types of values and titles of charts', async () => {
  const data = { property: { id: 1 as never, name: 'Tool', type: 'STRING' } } as const
  expect([telValuetype('NUMERIC'), telValuetype('STRING', true), telValuetype(7), getChartTitle(data, true), getChartTitle(data)]).toEqual([
    'Numeric',
    'Text',
    '',
    'TEXT - Tool',
    'TEXT-Tool',
  ])
  setCurrent({ id: 'it', description: 'Italiano', icon: 'it' })
  await loadTexts()
  expect(telValuetype('STRING', true)).toBe('Test')
  setCurrent({ id: 'en', description: 'English', icon: 'gb' })
  await loadTexts()
})
