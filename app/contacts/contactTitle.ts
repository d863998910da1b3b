/*
 * Builds a contact's title; missing parts of a person's name leave no stray space.
 */
import type { Contact } from '@/core/organisation/records'

export const contactTitle = ({ isCompany, companyName, name, surname }: Pick<Contact, 'isCompany' | 'companyName' | 'name' | 'surname'>) =>
  isCompany ? (companyName ?? '') : [name, surname].filter(Boolean).join(' ')
