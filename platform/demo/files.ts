/*
 * Draws the images of users, groups and companies, stores them and writes their ids into the
 * records, which must exist by then. The collection for document files is returned empty, and
 * `createDocuments` fills one of that name.
 */
import { fullName } from '../../app/core/organisation/fullName.ts'
import { collection } from '../core/collection.ts'
import type { FileRecord } from '../records.ts'
import { faces } from './faces.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import { logo, portrait } from './portraits.ts'
import type { Contacts } from './contacts.ts'

export function createFiles({ users, groups }: Organisation, { contacts }: Contacts) {
  const images = collection<FileRecord>(40_001, () => ({ groupId: mainGroupId, name: '', type: '', data: Buffer.alloc(0) }))
  Object.entries(faces).forEach(([name, face], index) => {
    // Every name in `faces` must belong to a user, otherwise the next line fails on undefined.
    const user = users.first(entry => fullName(entry) === name)!
    user.imageId = images.add({ groupId: user.groupId, name: `${name}.svg`, type: 'image/svg+xml', data: portrait(face, index) }).id
  })
  ;[...groups].forEach((group, index) => {
    group.imageId = images.add({ groupId: group.id, name: `${group.name}.svg`, type: 'image/svg+xml', data: logo(group.name, index) }).id
  })
  // Contacts with the same company name form one entry and share one logo. With three companies,
  // the first two get one.
  const companies = Map.groupBy(contacts.where(contact => contact.isCompany), contact => contact.companyName!)
  ;[...companies].forEach(([name, entries], index) => {
    // Every third company has no logo.
    if (index % 3 === 2) return
    const { id } = images.add({ groupId: entries[0]!.groupId, name: `${name}.svg`, type: 'image/svg+xml', data: logo(name, index) })
    for (const contact of entries) contact.mainImageId = id
  })

  const documentFiles = collection<FileRecord>(50_001, () => ({ groupId: mainGroupId, name: '', type: 'application/pdf', data: Buffer.alloc(0) }))
  return { images, documentFiles }
}
