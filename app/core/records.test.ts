import { expect, it } from 'vitest'
import { refusalOf } from './records'

it.each<[object, object]>([
  [{ code: null, message: '', violationReport: {} }, {}],
  [
    { code: 2, message: ' ', violationReport: null, errorsDetail: { 1: [] } },
    { code: 2, errorsDetail: { 1: [] } },
  ],
  [
    { message: 'No', violationReport: { name: null, email: ['Taken', null, ''] } },
    { message: 'No', violationReport: { name: [], email: ['Taken'] } },
  ],
])('reads the refusal %j without what is empty in it', (body, read) => expect(refusalOf(body as Record<string, unknown>)).toEqual(read))
