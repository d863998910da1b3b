import type { ContactDraft } from '@/core/organisation/ContactsService'
import type { ContactAddress } from '@/core/organisation/records'
import { isEmail } from '@/core/forms/validation'

export const newSubContact = (): ContactDraft => ({ isCompany: false, emails: [], phoneNumbers: [], points: [], type: 'EMPLOYEES' })
export const newContact = (): ContactDraft => ({ ...newSubContact(), supplier: false, customer: false })

/** A person has no company data, and a company none of a person. */
export function dropForeignFields(contact: ContactDraft) {
  const foreign = contact.isCompany ? ['name', 'surname', 'taxCode'] as const : ['companyName', 'vatNumber'] as const
  for (const field of foreign) delete contact[field]
}

const isFilled = (text: string | null | undefined) => Boolean(text?.trim())

export const isContactComplete = ({ isCompany, companyName, name, surname, emails, phoneNumbers }: ContactDraft) =>
  (isCompany ? isFilled(companyName) : isFilled(name) && isFilled(surname))
  && emails.every(({ address = '', type }) => isEmail(address) && type)
  && phoneNumbers.every(({ number, type }) => isFilled(number) && type)

export const isAddressComplete = ({ address, zipCode }: Partial<ContactAddress>) => isFilled(address) && isFilled(zipCode)
