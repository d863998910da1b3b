import type { Contact } from '@/core/organisation/records'

export const contactTitle = ({ isCompany, companyName, name, surname }: Contact) =>
  isCompany ? companyName ?? '' : [name, surname].filter(Boolean).join(' ')
