/*
 * Mounts the property editor on a draft and replaces an entry through the search field. The input
 * has to keep its element, and a merge of the same draft afterwards has to report what others
 * changed in the entry that is gone.
 */
import type { TemplateProperty } from '../../templates/records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import SearchedField from '@/components/inputs/SearchedField.vue'
import { draftOf, snapshotOf } from '@/core/forms/draft'
import { type Conflict, merge } from '@/core/forms/merge'
import EditPropertiesView from './EditPropertiesView.vue'
import { blankProperty, cacheFor } from './propertiesCache'

const stored = (name: string, id: number) => ({ ...blankProperty(name), id, valueType: 'NUMERIC' }) as unknown as TemplateProperty

it('replaces a property in its row, and yet tells what others have changed in the former one', async () => {
  const read = { properties: [stored('Speed', 1), stored('Torque', 2)] }
  const draft = draftOf(read)
  const page = mount(EditPropertiesView, {
    props: { properties: draft.properties, propertiesCache: cacheFor(draft), name: 'Turning' },
    global: { plugins: [Quasar] },
  })
  const field = page.find('input').element
  await page.findComponent(SearchedField).setValue(blankProperty('Weight'))
  // The focus stays in it.
  expect(page.find('input').element).toBe(field)

  const now = snapshotOf(read)
  // Another user's change to the property that the draft has just dropped.
  now.properties[0]!.required = true
  const told: Conflict[] = []
  const merged = merge({ read }, draft, now, { tell: conflict => told.push(conflict) })
  // Weight keeps its own `required: false`; the change made to Speed must not slip into the entry
  // that took its row.
  expect(merged.properties).toMatchObject([
    { name: 'Weight', required: false },
    { name: 'Torque', required: false },
  ])
  // Arrays have to match in length here, so a second conflict would fail the test.
  expect(told).toMatchObject([{ entry: 'Speed' }])
})
