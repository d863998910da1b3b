/*
 * Checks how a stored template becomes a draft for editing or cloning, and which visibility it
 * gets when saved as final.
 */
import type { ProductionTemplate, TemplateDraft, VisibilityStatus } from '../../templates/records'
import { expect, it } from 'vitest'
import { asFinal, templateDraft } from './templateDraft'

const stored = (changes: Partial<ProductionTemplate> = {}) =>
  ({
    id: 7,
    name: 'Shaft',
    item: { id: 3, name: 'Turning line', type: 'LINE' },
    readOnly: false,
    visibilityStatus: 'HIDDEN',
    properties: [],
    stages: [],
    ...changes,
  }) as unknown as ProductionTemplate

it('removes the id of a clone, and the place if its source is read-only', () => {
  expect(templateDraft(stored(), true)).toMatchObject({ id: undefined, name: 'Shaft (copy)', item: { id: 3 }, visibilityStatus: 'HIDDEN' })
  // The place is dropped only if both hold: a clone, and a read-only source. The next line shows
  // that editing keeps the place even when read-only.
  expect(templateDraft(stored({ readOnly: true }), true).item).toBeNull()
  expect(templateDraft(stored({ readOnly: true }), false)).toMatchObject({ id: 7, name: 'Shaft', item: { id: 3 } })
})

// Of the three, DRAFT alone changes.
it.each<[VisibilityStatus, VisibilityStatus]>([
  ['DRAFT', 'INSTANTIABLE'],
  ['INSTANTIABLE', 'INSTANTIABLE'],
  ['HIDDEN', 'HIDDEN'],
])('saves %s as %s', (visibilityStatus, saved) => {
  expect(asFinal({ visibilityStatus } as TemplateDraft).visibilityStatus).toBe(saved)
})
