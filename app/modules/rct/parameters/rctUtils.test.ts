/*
 * Checks which parameters the conditions offer and how a text is split at them. One pattern, built
 * from three conditions, serves all cases of the split.
 */
import type { PropertyType } from '@/modules/tel/records'
import type { TriggerCondition } from '../records'
import { expect, it } from 'vitest'
import { formatContent, getParamInputObj } from './rctUtils'

const condition = (propertyName: string, propertyType: PropertyType) => ({ propertyName, type: { propertyType } }) as TriggerCondition
/**
 * Parentheses and the dot have a meaning in regular expressions. Without escaping, `a.b` would
 * also match `aXb`, which has to stay unknown.
 */
const { goodRegex, paramsMsg } = getParamInputObj([
  condition('Temperature', 'NUMERIC'),
  condition('Door (1)', 'BOOLEAN'),
  condition('a.b', 'NUMERIC'),
])
const [known, unknown] = ['known', 'unknown'].map(param => (text: string) => ({ text, param })) as [
  (text: string) => object,
  (text: string) => object,
]

it('offers three parameters for each property', () => {
  expect(paramsMsg.properties[0]!.params.map(({ name }) => name)).toEqual([
    'Temperature_NUMERIC_name',
    'Temperature_NUMERIC_value',
    'Temperature_NUMERIC_threshold',
  ])
})

// Case matters, so `timestamp` is unknown beside `timeStamp`. `{{}}` stays plain text, as an
// unknown parameter needs at least one character, even if it is a space.
it.each([
  [
    '{{Temperature_NUMERIC_value}}{{Door (1)_BOOLEAN_value}} at {{timeStamp}}, {{foo}}',
    [
      known('Temperature_NUMERIC_value'),
      known('Door (1)_BOOLEAN_value'),
      { text: ' at ' },
      known('timeStamp'),
      { text: ', ' },
      unknown('foo'),
    ],
  ],
  ['{{}} {{ }}', [{ text: '{{}} ' }, unknown(' ')]],
  [
    '{{a.b_NUMERIC_value}}{{aXb_NUMERIC_value}}{{timestamp}}',
    [known('a.b_NUMERIC_value'), unknown('aXb_NUMERIC_value'), unknown('timestamp')],
  ],
  ['Temp <max & rising <img src=x>', [{ text: 'Temp <max & rising <img src=x>' }]],
  ['{{foo {{objectName}}', [{ text: '{{foo ' }, known('objectName')]],
  ['', []],
  [undefined, []],
])('splits %j at its parameters', (text, parts) => {
  expect(formatContent(text, goodRegex)).toEqual(parts)
})
