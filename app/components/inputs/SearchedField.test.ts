import { flushPromises, mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { expect, test } from 'vitest'
import SearchedField from './SearchedField.vue'

test.each<[string, modelValue: object | object[], clearable?: boolean]>([
  ['one choice', { id: 1, name: 'Line 1 store' }, true],
  ['several', [{ id: 1, name: 'Line 1 store' }]],
])("a disabled field can't be cleared: %s", (_, modelValue, clearable) => {
  const field = (disable: boolean) =>
    mount(SearchedField<{ id: number; name: string }, never>, {
      props: {
        modelValue: modelValue as never,
        clearable,
        disable,
        label: 'warehouse',
        multiple: Array.isArray(modelValue),
        nameOf: ({ name }) => name,
        find: () => Promise.resolve({ results: [] }),
      },
      global: { plugins: [Quasar] },
    })
  const removers = '[aria-label^="remove"]'
  expect(field(false).findAll(removers)).toHaveLength(1)
  expect(field(true).findAll(removers)).toHaveLength(0)
})

test.each([
  ['takes another typed word', { id: null, name: 'Gaskte' }, { id: null, name: 'Gasket' }, 1],
  ['takes a stored one of the same name', { id: null, name: 'Gasket' }, { id: 5, name: 'Gasket' }, 1],
  ['leaves the same one', { id: null, name: 'Gasket' }, { id: null, name: 'Gasket' }, 0],
])('%s replaces the current one', (_, modelValue, option, updates) => {
  type Word = typeof modelValue
  const field = mount(SearchedField<Word, Word>, {
    props: { modelValue, label: 'component', nameOf: ({ name }) => name, find: () => Promise.resolve({ results: [] }) },
    global: { plugins: [Quasar] },
  })
  field.findComponent(QSelect).vm.toggleOption(option)
  expect(field.emitted('update:modelValue') ?? []).toHaveLength(updates)
})

test.each([
  [
    'a new word',
    'Cup',
    [
      { id: null, name: 'Cup' },
      { id: 5, name: 'Cups' },
    ],
    { id: null, name: 'Cup' },
  ],
  [
    'the stored one of the same name',
    'cups',
    [
      { id: 5, name: 'Cups' },
      { id: 6, name: 'Cups, small' },
    ],
    { id: 5, name: 'Cups' },
  ],
  ['nothing, if the name is incomplete', 'cu', [{ id: 5, name: 'Cups' }], undefined],
  [
    'nothing, if the name is ambiguous',
    'cups',
    [
      { id: 5, name: 'Cups' },
      { id: 6, name: 'Cups' },
    ],
    undefined,
  ],
])('leaving the field without using the list chooses %s', async (_, typed, results, chosen) => {
  type Word = { id: number | null; name: string }
  const field = mount(SearchedField<Word, Word>, {
    props: { label: 'family', nameOf: ({ name }) => name, find: () => Promise.resolve({ results }) },
    global: { plugins: [Quasar] },
    attachTo: document.body,
  })
  await field.get('input').setValue(typed)
  field.getComponent(QSelect).vm.$emit('blur', new Event('focusout'))
  await flushPromises()
  expect(field.emitted('update:modelValue')?.at(-1)).toEqual(chosen && [chosen])
  field.unmount()
})
