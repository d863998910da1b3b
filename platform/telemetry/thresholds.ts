/*
 * Turns the rows of a request body into thresholds, and refuses the whole list if any row or
 * combination of rows is invalid.
 */
import type { Threshold } from '../../app/modules/tel/records.ts'
import type { Fields } from '../core/fields.ts'
import { type Message, refuseForm, requiredField } from '../core/refusal.ts'

const sameName: Message = { en: 'Two thresholds have the same name.', it: 'Due soglie hanno lo stesso nome.' }
const noRange: Message = { en: 'The minimum is greater than the maximum.', it: 'Il minimo è maggiore del massimo.' }

/** Reads and validates the list of thresholds in a request body. */
export function thresholdsIn(body: Fields): Threshold[] {
  const thresholds = body.records('thresholds').map(row => ({
    description: row.text('description').trim(),
    min: row.number('min'),
    max: row.number('max'),
    color: row.text('color'),
  }))
  // Checks all three rules before refusing, so one answer names every fault. Names are compared
  // after trimming, a null limit leaves the range open, and equal limits pass.
  const faults = [
    thresholds.some(({ description, color }) => !description || !color) && requiredField,
    new Set(thresholds.map(({ description }) => description)).size < thresholds.length && sameName,
    thresholds.some(({ min, max }) => min !== null && max !== null && min > max) && noRange,
  ].filter(fault => fault !== false)
  if (faults.length) refuseForm({ thresholds: faults })
  return thresholds
}
