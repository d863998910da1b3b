import { deliveryNotePdf } from '../documents/deliveryNote.ts'
import { ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'

/** Documents as files, and those that the server prints itself. */
export const files: Service = ({ at, records: { documentFiles, deliveryNotes } }) => {
  at('vorkanta-dctx').get('documents/:id/file', ({ caller, params }) => ownRecord(caller, documentFiles, params.id))

  at('vorkanta-warehouse').get('deliveryNotes/:id/pdf', ({ caller, params, language }) => {
    const note = ownRecord(caller, deliveryNotes, params.id)
    return { name: `${note.number}.pdf`, type: 'application/pdf', data: deliveryNotePdf(note, caller.group, language) }
  })
}
