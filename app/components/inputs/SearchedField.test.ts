import { flushPromises, mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { type Component, h, shallowRef } from 'vue'
import { withResolvers } from '@/core/browsers'
import CheckedForm from '@/core/forms/CheckedForm.vue'
import SubmitButton from '@/core/forms/SubmitButton.vue'
import { useLookups } from '@/core/forms/validity'
import { ServerError } from '@/core/server/server'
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

interface Word {
  id: number | null
  name: string
}
const [air, leak, twin, fault] = ['Air leak', 'Leak', 'LEAK', 'Fault'].map((name, id): Word => ({ id, name })) as [Word, Word, Word, Word]

/** A form whose field holds "Fault", with the answers to the typed texts. */
function open(answers: Record<string, Word[] | Promise<Word[] | undefined> | undefined>, multiple = false) {
  const value = shallowRef<Word | Word[] | null>(multiple ? [fault] : fault)
  const [saved, tellValid] = [vi.fn(), vi.fn()]
  const find = async ({ search }: { search: string }) => {
    const results = await answers[search]
    if (!results) throw new ServerError(500)
    return { results }
  }
  const page = mount(
    () =>
      h(CheckedForm, { 'onSubmit': () => saved(value.value), 'onUpdate:valid': tellValid }, () =>
        h(SearchedField as Component, {
          multiple,
          find,
          'clearable': true,
          'label': 'category',
          'nameOf': ({ name }: Word) => name,
          // As a parent that builds its value anew at each render.
          'modelValue': Array.isArray(value.value) ? [...value.value] : value.value && { ...value.value },
          'onUpdate:modelValue': (now: Word | Word[] | null) => (value.value = now),
        }),
      ),
    { global: { plugins: [Quasar] }, attachTo: document.body },
  )
  const input = page.get('input')
  const ends = {
    Enter: () => input.trigger('keydown', { key: 'Enter', keyCode: 13 }),
    Tab: () => input.trigger('keydown', { key: 'Tab', keyCode: 9 }),
    leave: () => page.getComponent(QSelect).vm.$emit('blur', new Event('focusout')),
    save: () => page.get('form').trigger('submit'),
  }
  const select = page.getComponent(QSelect).vm
  return { page, value, saved, tellValid, input, select, ends, isWrong: () => page.find('[role=alert]').exists() }
}

type End = keyof ReturnType<typeof open>['ends']
test.each<[end: End, typed: string, results: Word[] | undefined, value: Word, shown: string, isWrong: boolean]>([
  ['Enter', 'leak', [air, leak], leak, '', false],
  ['Enter', 'lea', [air], air, '', false],
  ['Enter', 'lea', [air, leak], fault, 'lea', false],
  ['Enter', 'leak', [leak, twin], fault, 'leak', false],
  ['Enter', 'mist', [], fault, 'mist', false],
  ['Tab', 'leak', [air, leak], leak, '', false],
  ['Tab', 'lea', [air, leak], fault, '', false],
  ['leave', ' leak ', [air, leak], leak, '', false],
  ['leave', 'lea', [air, leak], fault, '', false],
  ['leave', 'leak', [leak, twin], fault, '', false],
  ['leave', 'leak', undefined, fault, 'leak', true],
  ['save', 'leak', [air, leak], leak, '', false],
  ['save', ' ', [air, leak], fault, '', false],
  ['save', 'lea', [air, leak], fault, 'lea', true],
  ['save', 'leak', [leak, twin], fault, 'leak', true],
  ['save', 'leak', undefined, fault, 'leak', true],
])('%s after "%s" with %j found', async (end, typed, results, value, shown, isWrong) => {
  const form = open({ [typed.trim()]: results })
  await form.input.setValue(typed)
  await form.ends[end]()
  await vi.waitFor(() => expect(form.input.element.value).toBe(shown))
  await new Promise(resolve => setTimeout(resolve, 10))
  await flushPromises()
  expect(form.value.value).toEqual(value)
  expect(form.input.element.value).toBe(shown)
  expect(form.isWrong()).toBe(isWrong)
  expect(form.saved.mock.calls).toEqual(end === 'save' && !isWrong ? [[value]] : [])
  form.page.unmount()
})

test.each<[keys: Record<string, unknown>[], value: Word]>([
  [[{ key: 'Enter' }], air],
  [[{ key: 'Tab', keyCode: 9 }], air],
  [[{ key: 'ArrowDown', keyCode: 40 }, { key: 'Enter' }], leak],
  [[{ key: 'Tab', keyCode: 9, shiftKey: true }], fault],
])('from the open list, %j takes %j', async (keys, value) => {
  const form = open({ lea: [air, leak] })
  await form.input.trigger('focusin')
  await form.input.setValue('lea')
  await vi.waitFor(() => expect(form.select.getOptionIndex()).toBe(0))
  for (const key of keys) await form.input.trigger('keydown', key)
  await flushPromises()
  expect(form.value.value).toEqual(value)
  form.page.unmount()
})

test('where several can be chosen, the arrow keys go on from the last one', async () => {
  const form = open({ '': [air, leak, twin] }, true)
  await form.input.trigger('focusin')
  form.select.showPopup()
  await vi.waitFor(() => expect(document.body.textContent).toContain('Air leak'))
  for (const key of ['ArrowDown', 'Enter', 'ArrowDown', 'Enter', 'ArrowUp', 'Enter']) {
    await form.input.trigger('keydown', { key, keyCode: { ArrowDown: 40, ArrowUp: 38, Enter: 13 }[key] })
    await flushPromises()
  }
  expect(form.value.value).toEqual([fault, leak])
  form.page.unmount()
})

test.each([
  ['all', { numPages: 1 }, false],
  ['the first page', { numPages: 2 }, true],
  ['a whole list', undefined, false],
])('the list of options ends with "Search…" if it lacks some: %s', async (_, paginationInfo, isCut) => {
  const find = () => Promise.resolve({ results: [air, leak], paginationInfo })
  const field = mount(SearchedField as Component, {
    props: { find, nameOf: ({ name }: Word) => name },
    global: { plugins: [Quasar] },
    attachTo: document.body,
  })
  await field.get('input').trigger('focusin')
  field.getComponent(QSelect).vm.showPopup()
  await vi.waitFor(() => expect(document.body.textContent).toContain('Air leak'))
  expect(document.body.textContent.includes('search…')).toBe(isCut)
  field.unmount()
})

test('with one choice, an answer that comes after another choice or newer text is dropped', async () => {
  const [first, second] = [withResolvers<Word[]>(), withResolvers<Word[]>()]
  const form = open({ leak: first.promise, LEAK: second.promise })
  await form.input.setValue('leak')
  await form.ends.Tab()
  form.select.toggleOption(air)
  first.resolve([leak])
  await flushPromises()
  expect(form.value.value).toEqual(air)

  await form.input.setValue('LEAK')
  await form.ends.Tab()
  await form.input.setValue('f')
  second.resolve([leak])
  await flushPromises()
  expect(form.value.value).toEqual(air)
  expect(form.input.element.value).toBe('f')
  form.page.unmount()
})

test('where several can be chosen, each answer is added, and those that are missing prevent saving', async () => {
  const [answer, failure] = [withResolvers<Word[]>(), withResolvers<undefined>()]
  const answers: Parameters<typeof open>[0] = {
    'leak': answer.promise,
    'air leak': [air, leak],
    'lost': failure.promise,
    'gone': failure.promise,
  }
  const form = open(answers, true)
  for (const text of ['leak', 'air leak', 'lost', 'gone']) {
    await form.input.setValue(text)
    await form.ends.Enter()
  }
  await form.input.setValue('new')
  answer.resolve([leak])
  failure.resolve(undefined)
  await flushPromises()
  expect(form.value.value).toEqual([fault, air, leak])
  expect(form.input.element.value).toBe('new')

  await form.input.setValue('')
  form.ends.leave()
  await vi.waitFor(() => expect(form.input.element.value).toBe('lost'))
  answers.lost = [{ id: 8, name: 'Lost' }]
  await form.ends.save()
  await vi.waitFor(() => expect(form.input.element.value).toBe('gone'))
  expect(form.saved).not.toHaveBeenCalled()
  answers.gone = [{ id: 9, name: 'Gone' }]
  await form.ends.save()
  await vi.waitFor(() => expect(form.saved).toHaveBeenCalled())
  expect(form.value.value).toMatchObject([fault, air, leak, { id: 8 }, { id: 9 }])
  form.page.unmount()
})

test.each<[keys: Record<string, unknown>[], value: Word, shown: string]>([
  [[{ key: 'Tab', keyCode: 9 }], fault, 'lea'],
  [[{ key: 'Enter' }], fault, 'lea'],
  [[{ key: 'ArrowDown', keyCode: 40 }, { key: 'Enter' }], air, ''],
])('after Enter has opened the list, only a marked option is taken: %j', async (keys, value, shown) => {
  const form = open({ lea: [air, leak] })
  await form.input.trigger('focusin')
  await form.input.setValue('lea')
  await form.ends.Enter()
  await vi.waitFor(() => expect(document.body.textContent).toContain('Air leak'))
  for (const key of keys) await form.input.trigger('keydown', key)
  await new Promise(resolve => setTimeout(resolve, 10))
  expect([form.value.value, form.input.element.value]).toEqual([value, shown])
  form.page.unmount()
})

test('names of several records stay until each was chosen, also while the user types the next', async () => {
  const answer = withResolvers<Word[]>()
  const form = open({ lea: answer.promise, ea: answer.promise }, true)
  for (const text of ['lea', 'ea']) {
    await form.input.setValue(text)
    await form.ends.Enter()
  }
  await form.input.setValue('')
  form.ends.leave()
  answer.resolve([air, leak])
  await vi.waitFor(() => expect(form.input.element.value).toBe('lea'))
  for (const word of [leak, air]) {
    form.select.toggleOption(word)
    await flushPromises()
  }
  await form.ends.save()
  await vi.waitFor(() => expect(form.input.element.value).toBe('ea'))
  expect([form.value.value, form.isWrong(), form.saved.mock.calls]).toEqual([[fault, leak, air], true, []])
  form.page.unmount()
})

test('what is chosen or cleared takes the typed text with it', async () => {
  const form = open({ leak: [leak] })
  await form.input.setValue('leak')
  await form.page.get('[aria-label^=remove]').trigger('click')
  await form.ends.save()
  await vi.waitFor(() => expect(form.saved.mock.calls).toEqual([[null]]))

  await form.input.setValue('nothing')
  await form.ends.save()
  await vi.waitFor(() => expect(form.isWrong()).toBe(true))
  // The value stays valid, such as for a filter that is closed.
  expect(form.tellValid).not.toHaveBeenCalled()
  form.select.toggleOption(leak)
  await flushPromises()
  expect([form.isWrong(), form.input.element.value]).toEqual([false, ''])
  form.page.unmount()
})

test('a form looks ready to be saved while a required name stands typed', async () => {
  const field = {
    required: true,
    modelValue: null,
    label: 'category',
    nameOf: ({ name }: Word) => name,
    find: () => Promise.resolve({ results: [] }),
  }
  const page = mount(() => h(CheckedForm, () => [h(SearchedField as Component, field), h(SubmitButton)]), { global: { plugins: [Quasar] } })
  const looksReady = () => !page.get('[type=submit]').classes('disabled')
  expect(looksReady()).toBe(false)
  await page.get('input').setValue('leak')
  expect(looksReady()).toBe(true)
  await page.get('input').setValue(' ')
  expect(looksReady()).toBe(false)
})

test('a text is taken as an input method has composed it', async () => {
  const form = open({ 漏れ: [leak] })
  await form.input.trigger('compositionupdate', { data: '漏' })
  await form.input.setValue('漏れ')
  await form.input.trigger('compositionend')
  expect(form.input.element.value).toBe('漏れ')
  await form.ends.Enter()
  await vi.waitFor(() => expect(form.value.value).toEqual(leak))
  form.page.unmount()
})

test('a switch to another window leaves the typed text alone', async () => {
  const form = open({ leak: [leak] })
  await form.input.setValue('leak')
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  form.ends.leave()
  form.select.updateInputValue('', true)
  await flushPromises()
  hasFocus.mockRestore()
  expect(form.input.element.value).toBe('leak')
  expect(form.value.value).toEqual(fault)
  form.page.unmount()
})

test('a form also waits for what a choice makes others look up', async () => {
  const later = withResolvers<undefined>()
  const Follower = () => {
    const waitFor = useLookups()
    return () =>
      h(SearchedField as Component, {
        'modelValue': null,
        'label': 'sku',
        'nameOf': ({ name }: Word) => name,
        'find': () => Promise.resolve({ results: [leak] }),
        'onUpdate:modelValue': () => waitFor(later.promise),
      })
  }
  const saved = vi.fn()
  const page = mount(() => h(CheckedForm, { onSubmit: saved }, () => h({ setup: Follower })), {
    global: { plugins: [Quasar] },
    attachTo: document.body,
  })
  await page.get('input').setValue('leak')
  await page.get('form').trigger('submit')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(saved).not.toHaveBeenCalled()
  later.resolve(undefined)
  await vi.waitFor(() => expect(saved).toHaveBeenCalled())
  page.unmount()
})
