/*
 * Drops fake items on the zone and compares everything that it emits: `drop` for whatever lands
 * while it isn't loading, `action` only for files.
 */
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import DragDropFile from './DragDropFile.vue'

const file = new File(['x'], 'plan.pdf')
/**
 * A folder gives a file too, so only `webkitGetAsEntry` tells the two apart.
 */
const item = (isDirectory: boolean) => ({ kind: 'file', getAsFile: () => file, webkitGetAsEntry: () => ({ isDirectory }) })

it.each([
  ['a file', false, [item(false)], { drop: [[]], action: [[[file]]] }],
  ['a folder', false, [item(true)], { drop: [[]] }],
  ['a text', false, [{ kind: 'string' }], { drop: [[]] }],
  ['a file during an upload', true, [item(false)], {}],
])('accepts %s', async (_, isLoading, items, emitted) => {
  const zone = mount(DragDropFile, { props: { isLoading }, global: { plugins: [Quasar] } })
  await zone.trigger('drop', { dataTransfer: { items } })
  expect(zone.emitted()).toEqual(emitted)
})
