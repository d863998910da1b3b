import type { Contact } from '../../app/core/organisation/records.ts'
import type { Sent } from '../records.ts'

type SentContact = Sent<Contact>

export interface ContactRecord extends Pick<SentContact, 'type' | 'isCompany' | 'emails' | 'phoneNumbers'> {
  id: number
  groupId: number
  /** The contact that a sub-contact belongs to. */
  parentId: number | null
  companyName: string | null
  vatNumber: string | null
  name: string | null
  surname: string | null
  taxCode: string | null
  customer: boolean
  supplier: boolean
  mainImageId: number | null
}

export interface PointRecord {
  id: number
  contactId: number
  address: string | null
  cityName: string | null
  zipCode: string | null
  building: string | null
  floor: string | null
  apartment: string | null
  doorbell: string | null
  notes: string | null
  preferred: boolean
  /** A correction of the address that the server suggests. */
  amendedPoint?: object
}
