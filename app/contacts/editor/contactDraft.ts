/*
 * Creates empty drafts and clears fields when a contact changes its type.
 */
import type { ContactDraft } from '@/core/organisation/ContactsService'

/**
 * A function, not a constant, since the form edits its draft: each one needs lists of its own.
 */
export const newSubContact = (): ContactDraft => ({ isCompany: false, emails: [], phoneNumbers: [], points: [], type: 'EMPLOYEES' })
export const newContact = (): ContactDraft => ({ ...newSubContact(), supplier: false, customer: false })

/** Removes the fields that don't belong to the contact's type. */
export function dropForeignFields(contact: ContactDraft) {
  const foreign = contact.isCompany ? (['name', 'surname', 'taxCode'] as const) : (['companyName', 'vatNumber'] as const)
  for (const field of foreign) delete contact[field]
}
