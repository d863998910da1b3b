/*
 * Reads and writes contacts, their sub-contacts and their addresses on the server. Contacts and
 * sub-contacts pass through `normaliseContact` whether they were read or have just been saved, so
 * callers get the same shape either way. Addresses are returned as the server sends them.
 */
import type { AddressId, ContactId } from '../ids'
import type { Contact, ContactAddress, ContactEmail, ContactPhone } from './records'
import { eachRow } from '../server/normalise'
import { getModuleResourcePath } from '../server/restUtils'
import { get, getPage, type PageQuery, postFor, putFor, remove, saveFor } from '../server/server'
import { normaliseContact } from './records'

export interface ContactsFilter {
  customer?: boolean
  supplier?: boolean
  company_name?: string
  name?: string
  surname?: string
  email_address?: string
  tax_code?: string
  vat_number?: string
}

/** A contact being edited; its emails and phone numbers may be incomplete too. */
export interface ContactDraft extends Partial<Omit<Contact, 'emails' | 'phoneNumbers'>> {
  /**
   * These replace the `Partial` fields of the contact: the lists themselves are required, if only
   * as empty arrays, while their entries may lack fields.
   */
  emails: Partial<ContactEmail>[]
  phoneNumbers: Partial<ContactPhone>[]
}

/**
 * Placeholders such as `:id` stay in the path; the object passed along with a request has a key of
 * the same name for each.
 */
const path = (rest = '') => getModuleResourcePath('registry', `contacts${rest}`)

export const getContacts = (page?: PageQuery, filter?: ContactsFilter) =>
  getPage<Contact>(path(), page, filter).then(eachRow(normaliseContact))
export const getContactById = (id: ContactId) => get<Contact>(path('/:id'), { id }).then(normaliseContact)
export const saveContact = (contact: ContactDraft) => saveFor<Contact>(path(), contact).then(normaliseContact)
export const deleteContactById = (id: ContactId) => remove(path('/:id'), { id })

/**
 * Here the parent is `:contactId`, because `:id` stands for the sub-contact. In the paths of plain
 * contacts, `:id` is the contact itself.
 */
const subContacts = '/:contactId/subContacts'

export const getSubContactById = (contactId: ContactId, id: ContactId) =>
  get<Contact>(path(`${subContacts}/:id`), { contactId, id }).then(normaliseContact)
export const saveSubContact = (contactId: ContactId, contact: ContactDraft) =>
  saveFor<Contact>(path(subContacts), contact, { contactId }).then(normaliseContact)
/** A contact, or the sub-contact of a parent. */
export const readContact = (id: ContactId, parentId?: ContactId) => (parentId ? getSubContactById(parentId, id) : getContactById(id))
export const deleteSubContactById = (contactId: ContactId, id: ContactId) => remove(path(`${subContacts}/:id`), { contactId, id })

/** For an address of a sub-contact, `:id` is the sub-contact's id. */
const points = '/:id/points'

export const getAddressByContactId = (id: ContactId, pointId: AddressId) => get<ContactAddress>(path(`${points}/:pointId`), { id, pointId })
/**
 * An address with an id is updated under that id; without one it is posted to the contact's list.
 * With contact 4 and address 9, `id` is 4 and `pointId` is 9.
 */
export const saveAddressByContactId = (id: ContactId, point: Partial<ContactAddress>) =>
  point.id
    ? putFor<ContactAddress>(path(`${points}/:pointId`), point, { id, pointId: point.id })
    : postFor<ContactAddress>(path(points), point, { id })
export const deleteAddressByContactId = (id: ContactId, pointId: AddressId) => remove(path(`${points}/:pointId`), { id, pointId })
