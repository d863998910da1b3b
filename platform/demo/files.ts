import { collection } from '../collection.ts'
import { box, pdf, text } from '../documents/pdf.ts'
import type { FileRecord } from '../records.ts'
import { faces } from './faces.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import { logo, portrait } from './portraits.ts'
import type { Registry } from './registry.ts'

const manual = (title: string, chapters: Record<string, string[]>) => pdf(title, [
  [box(0, 0, 210, 90, 0.3), text(20, 60, 26, title, { bold: true, grey: 1 }), text(20, 74, 12, 'Meccanica Valdorsa', { grey: 1 })],
  ...Object.entries(chapters).map(([chapter, steps], index) => [
    text(20, 30, 18, `${index + 1}. ${chapter}`, { bold: true }),
    ...steps.map((step, line) => text(24, 46 + line * 9, 11, `${line + 1}.  ${step}`)),
    text(186, 285, 9, String(index + 2), { grey: 0.5 }),
  ]),
])

export function createFiles({ users, groups }: Organisation, { contacts }: Registry) {
  const images = collection<FileRecord>(40_001, () => ({ groupId: null, name: '', type: '', data: Buffer.alloc(0) }))
  Object.entries(faces).forEach(([name, face], index) => {
    const user = users.first(entry => `${entry.firstName} ${entry.surname}` === name)!
    user.imageId = images.add({ name: `${name}.svg`, type: 'image/svg+xml', data: portrait(face, index) }).id
  })
  ;[...groups].forEach((group, index) => {
    group.imageId = images.add({ name: `${group.name}.svg`, type: 'image/svg+xml', data: logo(group.name, index) }).id
  })
  const companies = Map.groupBy(contacts.where(contact => contact.isCompany), contact => contact.companyName!)
  ;[...companies].forEach(([name, entries], index) => {
    // Not every company has sent its logo.
    if (index % 3 === 2) return
    const { id } = images.add({ name: `${name}.svg`, type: 'image/svg+xml', data: logo(name, index) })
    for (const contact of entries) contact.mainImageId = id
  })

  const documentFiles = collection<FileRecord>(50_001, () => ({ groupId: mainGroupId, name: '', type: 'application/pdf', data: Buffer.alloc(0) }), [
    {
      name: 'Lathe TR-40.pdf',
      data: manual('Lathe TR-40: operating manual', {
        'Before the shift': [
          'Check the oil level and the coolant.', 'Clean the chuck and the tool holders.', 'Close the door and release the emergency stop.',
        ],
        'Changing a tool': [
          'Stop the spindle and wait until it stands still.', 'Turn the turret to the place of the tool.',
          'Fasten the tool with 45 Nm.', 'Measure its length and write it into the table.',
        ],
      }),
    },
  ])
  return { images, documentFiles }
}
