import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import CheckedForm from '@/core/forms/CheckedForm.vue'
import SubmitButton from '@/core/forms/SubmitButton.vue'
import { emailValidation } from './rules'
import TextField from './TextField.vue'

function open() {
  const contact = reactive<Record<string, string | null | undefined>>({})
  const send = vi.fn()
  const field = (name: string, props: object = {}) =>
    h(TextField, {
      'label': name,
      ...props,
      'modelValue': contact[name],
      'onUpdate:modelValue': (text: string | null | undefined) => (contact[name] = text),
    })
  const page = mount(
    () =>
      h(CheckedForm, { onSubmit: send }, () => [
        field('name', { required: true }),
        field('email', { required: true, rules: emailValidation, lazyRules: true }),
        field('notes'),
        h(SubmitButton),
      ]),
    { global: { plugins: [Quasar] }, attachTo: document.body },
  )

  const [name, email, notes] = page.findAll('input').map(input => input.element)
  const faults = () => page.findAll('.q-field').map(each => (each.find('[role=alert]').exists() ? each.get('[role=alert]').text() : ''))
  const save = async () => {
    await flushPromises()
    await page.get('form').trigger('submit')
  }
  return { contact, send, page, name: name!, email: email!, notes: notes!, faults, save }
}

it('shows that it is required when it was left empty', async () => {
  const { page, name, email, notes, faults } = open()
  expect(page.findAll('.q-field__label').map(label => label.text())).toEqual(['name *', 'Email *', 'notes'])
  expect(document.activeElement).toBe(name)
  expect(faults()).toEqual(['', '', ''])
  notes.focus()
  await flushPromises()
  expect(faults()).toEqual(['Required', '', ''])
  email.focus()
  await flushPromises()
  expect(faults()).toEqual(['Required', '', ''])
})

it('prevents saving, and focuses the first invalid field', async () => {
  const { contact, send, page, name, email, faults, save } = open()
  const button = page.get('[type=submit]')
  expect(button.attributes()).toMatchObject({ 'aria-disabled': 'true' })
  expect(button.attributes()).not.toHaveProperty('disabled')
  contact.name = ' '
  email.focus()
  await save()
  await expect.poll(faults).toEqual(['Required', 'Required', ''])
  await expect.poll(() => document.activeElement).toBe(name)

  Object.assign(contact, { name: 'Dora', email: 'dora@' })
  await save()
  await expect.poll(faults).toEqual(['', 'Invalid email', ''])
  await expect.poll(() => document.activeElement).toBe(email)
  expect(send).not.toHaveBeenCalled()

  contact.email = 'dora@posta.example'
  await save()
  await expect.poll(() => send).toHaveBeenCalledOnce()
  expect(button.attributes()).not.toHaveProperty('aria-disabled')
})
