import { deliveryNotePdf } from '../documents/deliveryNote.ts'
import { refuseAsMissing } from '../refusal.ts'
import type { Service } from '../server.ts'

/** Documents as files, and those that the server prints itself. */
export const files: Service = ({ at, records: { documentFiles, deliveryNotes } }) => {
  at('vorkanta-dctx').get('documents/:id/file', ({ caller, params }) => {
    const file = documentFiles.get(params.id)
    return file.groupId === caller.group.id ? file : refuseAsMissing()
  })

  at('vorkanta-warehouse').get('deliveryNotes/:id/pdf', ({ caller, params, language }) => {
    const note = deliveryNotes.get(params.id)
    if (note.groupId !== caller.group.id) return refuseAsMissing()
    return { name: `${note.number}.pdf`, type: 'application/pdf', data: deliveryNotePdf(note, caller.group, language) }
  })
}
