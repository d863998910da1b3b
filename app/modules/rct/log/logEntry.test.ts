/*
 * Checks that `readEntry` copes with complete, partial, malformed and missing payloads.
 */
import type { ActionLog } from '../records'
import { expect, it } from 'vitest'
import { readEntry } from './logEntry'

const none = { type: '', value: '', propertyName: '', objectName: '' }

// The number 3.14159 is rounded to four decimals, while the string `2.50` keeps its zero. An
// object as value or a number as name is left empty.
it.each([
  [
    '{"type":"NUMERIC","value":3.14159,"propertyName":"Heat","objectName":"Press"}',
    { type: 'NUMERIC', value: '3.1416', propertyName: 'Heat', objectName: 'Press' },
  ],
  ['{"type":"NUMERIC","value":7}', { ...none, type: 'NUMERIC', value: '7' }],
  ['{"type":"STRING","value":"2.50"}', { ...none, type: 'STRING', value: '2.50' }],
  ['{"type":', none],
  ['null', none],
  ['{"value":{"a":1},"propertyName":3}', none],
  [undefined, none],
])('reads %s', (messagePayload, expected) => {
  expect(readEntry({ appletName: 'Rule', triggerType: 'DETECTED', messagePayload } satisfies ActionLog)).toEqual({
    ...expected,
    action: undefined,
  })
})
