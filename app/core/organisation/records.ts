import type { emailTypes, ModuleCode, phoneNumberTypes } from '../constants'
import type { AddressId, ContactId, GroupId, GroupVrkId, ImageId, ItemId, UserId, UserVrkId } from '../ids'
import { type Language, normaliseWord, type Role, type UserCategory } from '../records'
import { type Normalise, normaliser } from '../server/normalise'

/** A tenant. */
export interface Group {
  id: GroupId
  vrkId: GroupVrkId
  name: string
  vatNumber?: string | null
  imageId: ImageId | null
  active: boolean
  /** The group that provides maintenance for this one. */
  supplier: Group | null
  /** Offers maintenance to customer groups. */
  serviceSupplier: boolean
  /** Runs maintenance on its own items. */
  internalMaintenanceService: boolean
  sdkAccountActive?: boolean
  salesAgents?: User[]
  /** A module is enabled if it has an entry here. */
  modules: Partial<Record<ModuleCode, { usedUsersNumber?: number } | null>>
  createdItemsNumber?: number
  contract?: { latestVersion: boolean } | null
  telemetryInfo?: TelemetryInfo | null
}

export interface TelemetryInfo {
  topics: { url: string; item: { id: ItemId; name: string } }[]
  username: string
  password: string
}

export const normaliseGroup: Normalise<Group> = normaliser<Group>(
  { name: '', imageId: null, supplier: null, modules: {} },
  {
    supplier: group => normaliseGroup(group),
    salesAgents: user => normaliseUser(user),
    telemetryInfo: normaliser<TelemetryInfo>({ topics: [], username: '', password: '' }),
  },
)

/** A customer of the user's group, which is a group too. */
export interface Customer {
  id: GroupId
  vrkId: GroupVrkId
  name: string
  imageId: ImageId | null
  active: boolean
  usedUsersNumber: number
  createdItemsNumber: number
}
export const normaliseCustomer = normaliser<Customer>({ name: '', imageId: null })

export interface User {
  id: UserId
  vrkId: UserVrkId
  firstName: string
  surname: string
  /** Also the login name. */
  email: string
  username?: string
  language?: Language | null
  imageId: ImageId | null
  vrkRoles: Role[]
  /** Platform roles; not every response contains them. */
  roles?: Role[]
  categories?: UserCategory[]
  group?: Pick<Group, 'id'> & Partial<Group>
  /** In euro. */
  hourlyPrice?: number | null
  accountDeactivated?: boolean
  accountLocked?: boolean
  itemsNumber?: number
}
export const normaliseUser = normaliser<User>(
  { firstName: '', surname: '', email: '', imageId: null, vrkRoles: [] },
  { categories: normaliseWord },
)

/** Settings for statistics; `workingDayStartTime` is written as `HH:mm:ss`. */
export interface Settings {
  timeZoneId: string
  workingDayStartTime: string
}

export interface SdkAccount {
  username: string
  password: string
}

export interface Image {
  id: ImageId
}

export interface ContactEmail {
  address: string
  type: (typeof emailTypes)[number]
  notes?: string | null
  preferred: boolean
  verified: boolean
}

export interface ContactPhone {
  number: string
  type: (typeof phoneNumberTypes)[number]
  notes?: string | null
  SMSEnabled: boolean
  preferred: boolean
}

export interface ContactAddress {
  id: AddressId
  address?: string | null
  cityName?: string | null
  zipCode?: string | null
  building?: string | null
  floor?: string | null
  apartment?: string | null
  doorbell?: string | null
  notes?: string | null
  preferred: boolean
  amendedPoint?: unknown
}

/** A person or a company. */
export interface Contact {
  id: ContactId
  isCompany: boolean
  companyName?: string | null
  vatNumber?: string | null
  name?: string | null
  surname?: string | null
  taxCode?: string | null
  customer?: boolean
  supplier?: boolean
  type: string
  emails: ContactEmail[]
  phoneNumbers: ContactPhone[]
  points: ContactAddress[]
  subContacts?: Contact[]
  mainImageId: ImageId | null
}
export const normaliseContact: Normalise<Contact> = normaliser<Contact>(
  { type: '', isCompany: false, customer: false, supplier: false, emails: [], phoneNumbers: [], points: [], mainImageId: null },
  { subContacts: contact => normaliseContact(contact) },
)
