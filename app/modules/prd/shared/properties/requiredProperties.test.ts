/*
 * Checks that null blocks the end only in required properties, and that a required one without any
 * values passes.
 */
import { expect, it } from 'vitest'
import { isReqPropInserted } from './requiredProperties'

it('treats an empty text as a value', () => {
  const property = (required: boolean, ...values: (string | null)[]) => ({ required, values: values.map(value => ({ value })) })
  expect(isReqPropInserted([property(true, '', 'a'), property(false, null), property(true)])).toBe(true)
  expect(isReqPropInserted([property(true, 'a', null)])).toBe(false)
})
