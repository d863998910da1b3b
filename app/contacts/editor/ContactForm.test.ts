/*
 * Mounts the contact form with one draft per case and reads whether the form counts as valid. The
 * draft is a new contact overlaid with the fields of the case, so each row names only what
 * differs. Rows that fail differ from a valid one in a single detail where possible.
 */
import type { ContactDraft } from '@/core/organisation/ContactsService'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import { type ComputedRef, h, reactive } from 'vue'
import { useForm } from '@/core/forms/validity'
import { newContact } from './contactDraft'
import ContactForm from './ContactForm.vue'

const person = { name: 'Dora', surname: 'Vismara' }
const email = { address: 'dora@posta.example', type: 'WORK' as const }
const phone = { number: '+39 300 000 1000', type: 'MOBILE' as const }

it.each<[string, Partial<ContactDraft>, boolean]>([
  ['a person', person, true],
  ['a person without a surname', { name: 'Dora' }, false],
  ['a blank name', { ...person, name: ' ' }, false],
  ['a company', { isCompany: true, companyName: 'Vivai Corte Lunga' }, true],
  ['a company with the name of a person', { ...person, isCompany: true }, false],
  ['all ways to reach somebody', { ...person, emails: [email], phoneNumbers: [phone] }, true],
  ['an e-mail without a type', { ...person, emails: [email, { address: email.address }] }, false],
  ['half an e-mail address', { ...person, emails: [{ ...email, address: 'dora@' }] }, false],
  ['a new e-mail', { ...person, emails: [{ preferred: true }] }, false],
  ['a phone without a number', { ...person, phoneNumbers: [{ ...phone, number: '' }] }, false],
  ['a phone without a type', { ...person, phoneNumbers: [{ number: phone.number }] }, false],
])('checks whether %s can be saved', (_case, fields, complete) => {
  const contact = reactive({ ...newContact(), ...fields })
  let isValid: ComputedRef<boolean> | undefined
  mount(
    {
      // The host calls `useForm` in its own setup and renders the form as its child, so `isValid`
      // has to reflect fields that live in a component below it.
      setup() {
        isValid = useForm().isValid
        return () => h(ContactForm, { contact })
      },
    },
    { global: { plugins: [Quasar] } },
  )
  // Read right after mounting, without waiting, so the validity must be known from the first
  // rendering.
  expect(isValid!.value).toBe(complete)
})
