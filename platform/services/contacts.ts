/*
 * Manages a group's contacts, their sub-contacts and their addresses through three `resource`
 * registrations. `read` and `readPoint` turn a body into the fields to store, and `view` puts a
 * contact back together with its points and sub-contacts. Contacts of both levels share one
 * collection and differ by `parentId`; points refer to their contact by `contactId`.
 */
import { emailTypes, phoneNumberTypes, userTypes } from '../../app/core/constants.ts'
import type { Contact, ContactAddress } from '../../app/core/organisation/records.ts'
import type { Call } from '../core/api.ts'
import { requireFilled } from '../core/forms.ts'
import type { ContactRecord, PointRecord, Sent } from '../records.ts'
import { ofOwnGroup, resource } from '../core/resource.ts'
import { ownRecord } from '../core/rights.ts'
import type { Service } from '../server.ts'

const writers = [userTypes.WRH_MANAGER]

/**
 * Unknown or empty text falls back to the first value, so the list must not be empty.
 */
const oneOf = <Value extends string>(values: readonly Value[], text: string) => values.find(value => value === text) ?? values[0]!

function read({ body }: Call, contact?: ContactRecord): Partial<ContactRecord> {
  const isCompany = body.flag('isCompany') ?? false
  // The kind of contact decides which fields are required: a company needs its name, a person both
  // name and surname.
  requireFilled(body, isCompany ? { companyName: 'company_name' } : { name: 'name', surname: 'surname' })

  // Gives null for blank text and for fields of the other kind. Turning a person into a company
  // therefore clears `name`, `surname` and `taxCode`, and a record never holds both sets.
  const textIf = (wanted: boolean, field: string) => (wanted && body.text(field).trim()) || null
  // An empty `type` keeps that of the existing contact, and a contact without one gets
  // `EMPLOYEES`. E-mails and phone numbers are rebuilt from the body as whole lists, not merged
  // with the stored ones.
  return {
    isCompany,
    companyName: textIf(isCompany, 'companyName'),
    vatNumber: textIf(isCompany, 'vatNumber'),
    name: textIf(!isCompany, 'name'),
    surname: textIf(!isCompany, 'surname'),
    taxCode: textIf(!isCompany, 'taxCode'),
    customer: body.flag('customer') ?? false,
    supplier: body.flag('supplier') ?? false,
    type: body.text('type') || contact?.type || 'EMPLOYEES',
    mainImageId: body.number('mainImageId'),
    emails: body.records('emails').map(email => ({
      address: email.text('address'),
      type: oneOf(emailTypes, email.text('type')),
      notes: email.text('notes') || null,
      preferred: email.flag('preferred') ?? false,
      verified: email.flag('verified') ?? false,
    })),
    phoneNumbers: body.records('phoneNumbers').map(phone => ({
      number: phone.text('number'),
      type: oneOf(phoneNumberTypes, phone.text('type')),
      notes: phone.text('notes') || null,
      preferred: phone.flag('preferred') ?? false,
      SMSEnabled: phone.flag('SMSEnabled') ?? false,
    })),
  }
}

/**
 * These fields are all read alike: trimmed, with null for blank text.
 */
const pointTexts = ['address', 'cityName', 'zipCode', 'building', 'floor', 'apartment', 'doorbell', 'notes'] as const

function readPoint({ body }: Call): Partial<PointRecord> {
  requireFilled(body, { address: 'address', zipCode: 'zip_code' })
  return {
    ...Object.fromEntries(pointTexts.map(field => [field, body.text(field).trim() || null])),
    preferred: body.flag('preferred') ?? false,
    // A saved address is final, so its suggested correction is dropped.
    amendedPoint: undefined,
  }
}

export const contacts: Service = ({ at, records: { contacts, points } }) => {
  const api = at('vorkanta-registry')

  const pointsOf = (contact: ContactRecord) => points.where(point => point.contactId === contact.id)
  const subContactsOf = (contact: ContactRecord) => contacts.where(sub => sub.parentId === contact.id)

  // Calls itself for each sub-contact, so the answer holds the whole tree below a contact and ends
  // where there are no more children.
  const view = (contact: ContactRecord): Sent<Contact> => ({
    ...contact,
    points: pointsOf(contact),
    subContacts: subContactsOf(contact).map(view),
  })

  // Removes everything below a contact before the contact itself; otherwise points and
  // sub-contacts would keep the id of a contact that is gone. `points.remove` is passed on its
  // own, so it has to work without `this`.
  function remove(contact: ContactRecord) {
    pointsOf(contact).forEach(points.remove)
    subContactsOf(contact).forEach(remove)
    contacts.remove(contact)
  }

  // For the nested routes: finds the parent named in the path among the caller's own records.
  const contactIn = ({ caller, params }: Call) => ownRecord(caller, contacts, params.contactId)

  resource(api, 'contacts', contacts, {
    view,
    read,
    remove,
    writers,
    // A null `parentId` marks a top-level contact, as opposed to the sub-contacts registered
    // below.
    shared: call => ({ ...ofOwnGroup(call), parentId: null }),
    // Names are given in both orders, so a search can match either.
    search: ({ name, surname, companyName, emails }) => [
      `${name} ${surname}`,
      `${surname} ${name}`,
      companyName,
      ...emails.map(email => email.address),
    ],
    // `read` leaves `companyName` null for a person, so companies sort by company name and people
    // by first name, then surname.
    sort: contact => contact.companyName ?? `${contact.name} ${contact.surname}`,
    filters: { customer: contact => contact.customer, supplier: contact => contact.supplier },
    parts: {
      company_name: contact => [contact.companyName],
      name: contact => [contact.name],
      surname: contact => [contact.surname],
      email_address: contact => contact.emails.map(email => email.address),
      tax_code: contact => [contact.taxCode],
      vat_number: contact => [contact.vatNumber],
    },
  })
  resource(api, 'contacts/:contactId/subContacts', contacts, {
    view,
    read,
    remove,
    writers,
    // The parent's id comes from the record that `contactIn` found, not from the body.
    shared: call => ({ ...ofOwnGroup(call), parentId: contactIn(call).id }),
  })
  resource(api, 'contacts/:contactId/points', points, {
    view: (point): Sent<ContactAddress> => point,
    read: readPoint,
    writers,
    // A point gets no group of its own here; its tie to the caller's group runs through the
    // contact.
    shared: call => ({ contactId: contactIn(call).id }),
  })
}
