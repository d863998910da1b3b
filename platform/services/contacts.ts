import { emailTypes, phoneNumberTypes, userTypes } from '../../app/core/constants.ts'
import type { Contact, ContactAddress } from '../../app/core/organisation/records.ts'
import type { Fields } from '../fields.ts'
import { requireFilled } from '../forms.ts'
import type { ContactRecord, PointRecord, Sent } from '../records.ts'
import { refuseAsMissing } from '../refusal.ts'
import { resource } from '../resource.ts'
import { isAdmin, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../sessions.ts'

const mayWrite = (caller: Caller) => isAdmin(caller) || caller.user.roles.includes(userTypes.WRH_MANAGER)

const oneOf = <Value extends string>(values: readonly Value[], text: string) => values.find(value => value === text) ?? values[0]!

function read(body: Fields, contact?: ContactRecord): Partial<ContactRecord> {
  const isCompany = body.flag('isCompany') ?? false
  requireFilled(body, isCompany ? { companyName: 'company_name' } : { name: 'name', surname: 'surname' })

  const textIf = (wanted: boolean, field: string) => wanted && body.text(field).trim() || null
  return {
    isCompany,
    companyName: textIf(isCompany, 'companyName'), vatNumber: textIf(isCompany, 'vatNumber'),
    name: textIf(!isCompany, 'name'), surname: textIf(!isCompany, 'surname'), taxCode: textIf(!isCompany, 'taxCode'),
    customer: body.flag('customer') ?? false, supplier: body.flag('supplier') ?? false,
    type: body.text('type') || contact?.type || 'EMPLOYEES',
    mainImageId: body.number('mainImageId'),
    emails: body.records('emails').map(email => ({
      address: email.text('address'), type: oneOf(emailTypes, email.text('type')), notes: email.text('notes') || null,
      preferred: email.flag('preferred') ?? false, verified: email.flag('verified') ?? false,
    })),
    phoneNumbers: body.records('phoneNumbers').map(phone => ({
      number: phone.text('number'), type: oneOf(phoneNumberTypes, phone.text('type')), notes: phone.text('notes') || null,
      preferred: phone.flag('preferred') ?? false, SMSEnabled: phone.flag('SMSEnabled') ?? false,
    })),
  }
}

const pointTexts = ['address', 'cityName', 'zipCode', 'building', 'floor', 'apartment', 'doorbell', 'notes'] as const

function readPoint(body: Fields): Partial<PointRecord> {
  requireFilled(body, { address: 'address', zipCode: 'zip_code' })
  return { ...Object.fromEntries(pointTexts.map(field => [field, body.text(field).trim() || null])), preferred: body.flag('preferred') ?? false }
}

export const contacts: Service = ({ at, records: { contacts, points } }) => {
  const api = at('vorkanta-registry')

  const pointView = (point: PointRecord): Sent<ContactAddress> => point
  const pointsOf = (contactId: number) => points.where(point => point.contactId === contactId)

  const view = (contact: ContactRecord): Sent<Contact> => ({
    ...contact,
    points: pointsOf(contact.id).map(pointView),
    subContacts: contacts.where(sub => sub.parentId === contact.id).map(view),
  })

  const ownAt = (caller: Caller, id: string) => {
    const contact = contacts.get(id)
    return contact.groupId === caller.group.id ? contact : refuseAsMissing()
  }
  const subAt = (caller: Caller, parentId: string, id: string) => {
    const contact = ownAt(caller, id)
    return String(contact.parentId) === parentId ? contact : refuseAsMissing()
  }

  const remove = (contact: ContactRecord) => {
    pointsOf(contact.id).forEach(points.remove)
    contacts.where(sub => sub.parentId === contact.id).forEach(remove)
    contacts.remove(contact)
  }

  resource(api, 'contacts', contacts, {
    view, read, remove, mayWrite,
    only: contact => contact.parentId === null,
    search: ({ name, surname, companyName, emails }) =>
      [`${name} ${surname}`, `${surname} ${name}`, companyName, ...emails.map(email => email.address)],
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

  api.get('contacts/:contactId/subContacts/:id', ({ caller, params }) => view(subAt(caller, params.contactId, params.id)))
  api.post('contacts/:contactId/subContacts', ({ caller, params, body }) => {
    requireRight(mayWrite(caller))
    const parent = ownAt(caller, params.contactId)
    return view(contacts.add({ ...read(body), groupId: parent.groupId, parentId: parent.id }))
  })
  api.put('contacts/:contactId/subContacts/:id', ({ caller, params, body }) => {
    requireRight(mayWrite(caller))
    const contact = subAt(caller, params.contactId, params.id)
    return view(Object.assign(contact, read(body, contact)))
  })
  api.delete('contacts/:contactId/subContacts/:id', ({ caller, params }) => {
    requireRight(mayWrite(caller))
    remove(subAt(caller, params.contactId, params.id))
  })

  const pointAt = (caller: Caller, contactId: string, id: string) =>
    pointsOf(ownAt(caller, contactId).id).find(point => String(point.id) === id) ?? refuseAsMissing()

  api.get('contacts/:id/points/:pointId', ({ caller, params }) => pointView(pointAt(caller, params.id, params.pointId)))
  api.post('contacts/:id/points', ({ caller, params, body }) => {
    requireRight(mayWrite(caller))
    return pointView(points.add({ ...readPoint(body), contactId: ownAt(caller, params.id).id }))
  })
  api.put('contacts/:id/points/:pointId', ({ caller, params, body }) => {
    requireRight(mayWrite(caller))
    return pointView(Object.assign(pointAt(caller, params.id, params.pointId), readPoint(body)))
  })
  api.delete('contacts/:id/points/:pointId', ({ caller, params }) => {
    requireRight(mayWrite(caller))
    points.remove(pointAt(caller, params.id, params.pointId))
  })
}
