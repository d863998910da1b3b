/*
 * Turns one draft into a company and then back into a person, and checks after each turn that the
 * other type's fields are gone.
 */
import type { ContactDraft } from '@/core/organisation/ContactsService'
import { expect, it } from 'vitest'
import { dropForeignFields, newContact } from './contactDraft'

const person = { name: 'Dora', surname: 'Vismara' }

it('removes personal data from companies, and company data from persons', () => {
  const contact: ContactDraft = { ...newContact(), ...person, taxCode: 'VSMDRO', isCompany: true }
  dropForeignFields(contact)
  // Equal to a fresh company draft: the lists and flags must survive.
  expect(contact).toEqual({ ...newContact(), isCompany: true })

  Object.assign(contact, { isCompany: false, companyName: 'Vivai', vatNumber: '09906' })
  dropForeignFields(contact)
  expect(contact).toEqual(newContact())
})
