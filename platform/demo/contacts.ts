/*
 * Creates the address book of the demonstration: companies with one employee each, and private
 * persons. For each group except the platform's, createContacts walks through both lists and adds
 * a contact before its points, which need its id, as does the employee's parentId. Phone numbers,
 * VAT numbers and flags are worked out from the position in the list, so inserting an entry
 * changes those of the entries after it.
 */
import { collection } from '../core/collection.ts'
import type { ContactRecord, PointRecord } from '../records.ts'
import { mainGroupId, platformGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'

type Kind = 'customer' | 'supplier' | 'both' | 'neither'

/** Name, kind, street, town, post code and the person to ask for. */
const companies: [string, Kind, string, string, string, string][] = [
  ['Acciai Montorfano', 'supplier', 'Via dell’Industria 14', 'Montorfano', '22030', 'Sergio Malinverni'],
  ['Acquedotti Valfiorita', 'customer', 'Via Fonte Alta 3', 'Borgofiorito', '36010', 'Marina Dalprà'],
  ['Agricola Tre Pievi', 'customer', 'Strada delle Pievi 88', 'Pievebella', '43030', 'Aldo Gandolfi'],
  ['Anelli e Guarnizioni Sebina', 'supplier', 'Via del Porto 21', 'Sebinello', '25040', 'Ivana Zanotti'],
  ['Birrificio Orso Grigio', 'customer', 'Località Mulino 5', 'Vallorsa', '38060', 'Mirko Pedrotti'],
  ['Bulloneria Chiarella', 'supplier', 'Via Artigiani 9', 'Chiarella', '23020', 'Donata Spreafico'],
  ['Cartotecnica Rio Secco', 'supplier', 'Viale Europa 112', 'Riosecco', '37050', 'Paola Venturelli'],
  ['Conserve Solemare', 'customer', 'Contrada Salina 40', 'Solemare', '91010', 'Rosario Ingrassia'],
  ['Cuscinetti Altopiano', 'supplier', 'Via Monte Cengio 2', 'Altopiano', '36012', 'Ennio Rigoni'],
  ['Depurazioni Lagoverde', 'both', 'Via Lungolago 67', 'Lagoverde', '28010', 'Carlotta Bianchessi'],
  ['Distillerie Castelvigna', 'customer', 'Via Castello 1', 'Castelvigna', '14050', 'Umberto Scavino'],
  ['Elettroforniture Padusa', 'supplier', 'Via Bonifica 30', 'Padusa', '45030', 'Lorena Marzola'],
  ['Fluid Systems Nordheim', 'customer', 'Werkstrasse 18', 'Nordheim', '39049', 'Klaus Pichler'],
  ['Galvanica San Biagio', 'supplier', 'Via San Biagio 55', 'Fornaciara', '41030', 'Fausto Neri'],
  ['Impianti Termali Rocca', 'customer', 'Piazza delle Terme 6', 'Roccaterme', '53040', 'Bianca Salvetti'],
  ['Irrigazioni Pianalto', 'customer', 'Via Canale 204', 'Pianalto', '26020', 'Nadia Boselli'],
  ['Lavanderie Biancospino', 'customer', 'Via Roggia 17', 'Biancospino', '20070', 'Yuri Cattaneo'],
  ['Minuterie Valtorta', 'supplier', 'Via Forni 8', 'Valtorta di Sotto', '24010', 'Gianluca Milesi'],
  ['Molino Santa Crescenza', 'customer', 'Via Molino 2', 'Crescenzana', '27010', 'Teodoro Maggi'],
  ['Officine Navali Portovento', 'customer', 'Banchina Est 11', 'Portovento', '54030', 'Alina Tognetti'],
  ['Pressofusi Gherardina', 'supplier', 'Via Fonderia 29', 'Gherardina', '25060', 'Luigi Bonardi'],
  ['Trasporti Quattrovie', 'supplier', 'Interporto, capannone 7', 'Quattrovie', '40010', 'Samanta Ruggeri'],
  ['Vernici Isola Rossa', 'supplier', 'Via dei Colori 5', 'Isolarossa', '57030', 'Emanuele Batini'],
  ['Vivai Corte Lunga', 'customer', 'Strada Vicinale 76', 'Cortelunga', '46020', 'Ornella Facchini'],
]

/** Name, kind, street, town and post code. */
const persons: [string, Kind, string, string, string][] = [
  ['Adele Formenti', 'neither', 'Via Giardini 12', 'Montelago', '36030'],
  ['Cesare Ottolini', 'supplier', 'Via Stazione 41', 'Montelago', '36030'],
  ['Dora Vismara', 'customer', 'Corso Libertà 8', 'Casteldoro', '36040'],
  ['Elio Sandrini', 'supplier', 'Via Colombare 19', 'Borgofiorito', '36010'],
  ['Greta Hofer', 'customer', 'Dorfplatz 3', 'Nordheim', '39049'],
  ['Ilario Pontello', 'neither', 'Via Tagli 60', 'Casteldoro', '36040'],
  ['Loris Mattiuzzi', 'supplier', 'Via Prati 7', 'Montelago', '36030'],
  ['Miriam Castagna', 'customer', 'Via Olmi 33', 'Lagoverde', '28010'],
  ['Nevio Tessari', 'neither', 'Via Torrente 90', 'Altopiano', '36012'],
  ['Rachele Bonomi', 'customer', 'Via Seta 14', 'Riosecco', '37050'],
  ['Tullio Bergamin', 'supplier', 'Via Cave 2', 'Casteldoro', '36040'],
  ['Viola Serafini', 'neither', 'Piazza Mercato 5', 'Pianalto', '26020'],
]

/**
 * Makes a text fit for an email address. NFD splits an accented letter into the letter and its
 * mark, so that "à" becomes "a"; without it the whole letter would be dropped. Spaces, digits and
 * punctuation go too.
 */
const word = (text: string) => text.normalize('NFD').replace(/[^a-z]/gi, '').toLowerCase()
/**
 * Index 3 gives 1000 + 111, so the number ends in 1111. Different indexes below 243 give different
 * endings.
 */
const phone = (index: number, type: 'MOBILE' | 'WORK') => `+39 ${type === 'MOBILE' ? '300' : '010'} 000 ${String(1000 + index * 37).slice(-4)}`

export function createContacts({ groups }: Organisation) {
  const contacts = collection<ContactRecord>(60_001, () => ({
    groupId: mainGroupId, parentId: null, isCompany: false, companyName: null, vatNumber: null, name: null, surname: null, taxCode: null,
    customer: false, supplier: false, type: 'EMPLOYEES', emails: [], phoneNumbers: [], mainImageId: null,
  }))
  // A point isn't preferred unless it says so, which leaves each contact with one preferred
  // address.
  const points = collection<PointRecord>(70_001, () => ({
    contactId: 0, address: null, cityName: null, zipCode: null, building: null, floor: null, apartment: null, doorbell: null, notes: null,
    preferred: false,
  }))
  // "both" sets the two flags and "neither" leaves them false.
  const kindOf = (kind: Kind) => ({ customer: kind === 'customer' || kind === 'both', supplier: kind === 'supplier' || kind === 'both' })

  // Takes the first word as the name and the rest as the surname. The group, and the parent or
  // kind, are left to the caller. Indexes divisible by 3 get an address that isn't verified.
  const person = (fullName: string, host: string, index: number): Partial<ContactRecord> => {
    const [name = '', ...surname] = fullName.split(' ')
    return {
      name, surname: surname.join(' '),
      emails: [{ address: `${word(name)}.${word(surname.join(''))}@${host}.example`, type: 'WORK', notes: null, preferred: true, verified: index % 3 > 0 }],
      phoneNumbers: [{ number: phone(index, 'MOBILE'), type: 'MOBILE', notes: null, preferred: true, SMSEnabled: true }],
    }
  }

  // Groups share the same names and email addresses, so an email alone doesn't identify a contact.
  // A group other than the main one gets one in four entries: 6 of the 24 companies and 3 of the
  // 12 persons.
  for (const { id: groupId } of groups.where(group => group.id !== platformGroupId)) {
    // The other groups have some of the same contacts.
    const isKnown = (index: number) => groupId === mainGroupId || (index + groupId) % 4 === 0

    companies.forEach(([companyName, kind, address, cityName, zipCode, employee], index) => {
      if (!isKnown(index)) return
      // The last word of the company's name serves as the domain for the company and its employee.
      const host = word(companyName.split(' ').at(-1)!)
      // The VAT number has 11 digits: index 2 gives 0990, then 600142, then 9.
      const { id } = contacts.add({
        ...kindOf(kind), groupId, companyName, isCompany: true, vatNumber: `0990${String(600_000 + index * 71)}9`,
        emails: [
          { address: `info@${host}.example`, type: 'WORK', notes: null, preferred: true, verified: true },
          ...index % 3 ? [] : [{ address: `orders@${host}.example`, type: 'WORK' as const, notes: 'Orders and deliveries', preferred: false, verified: false }],
        ],
        phoneNumbers: [{ number: phone(index, 'WORK'), type: 'WORK', notes: null, preferred: true, SMSEnabled: false }],
      })
      points.add({ contactId: id, address, cityName, zipCode, preferred: true })
      // Companies 0, 4, 8 and so on get a second address. In groups other than the main one this
      // happens only if the group's id is divisible by 4, since isKnown selects by the same
      // remainder.
      if (index % 4 === 0) {
        // The amended point differs from the stored one only in how the address is written,
        // "5/bis" instead of "5 bis", so there is a correction to show.
        points.add({
          contactId: id, address: `${address} bis`, cityName, zipCode, building: 'B', notes: 'Goods entrance, 8 to 12 only',
          amendedPoint: { address: `${address}/bis`, cityName, zipCode },
        })
      }
      // The employee gets no point and no customer or supplier flag of their own; parentId leads
      // to the company, which has both.
      contacts.add({ ...person(employee, host, index), groupId, parentId: id })
    })

    persons.forEach(([name, kind, address, cityName, zipCode], index) => {
      if (!isKnown(index)) return
      // Adding 40 keeps these phone numbers apart from those of the employees: indexes 40 to 51
      // end in 2480 to 2887, while 0 to 23 end in 1000 to 1851.
      const { id } = contacts.add({ ...person(name, 'posta', index + 40), ...kindOf(kind), groupId })
      // The doorbell shows the second word of the name, so a surname of several words would be cut
      // short.
      points.add({ contactId: id, address, cityName, zipCode, floor: index % 2 ? '2' : null, doorbell: name.split(' ')[1], preferred: true })
    })
  }
  return { contacts, points }
}
export type Contacts = ReturnType<typeof createContacts>
