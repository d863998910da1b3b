import type { Api, Call } from '../core/api.ts'
import { attachedDocuments } from '../documents/attachedDocuments.ts'
import { pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { orderRights } from '../orders/orderRights.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ItemRecord, NoteRecord } from '../records.ts'
import { refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import { requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'

/** The owner of notes. The leaders of the item `place` may change everybody's notes. */
interface Owner {
  id: number
  notes: NoteRecord[]
  place: ItemRecord
  archived: boolean
}

/** Notes and attachments of productions, stages and orders. */
export const productionNotes: Service = ({ at, records, now }) => {
  const { items, productions } = records
  const rights = orderRights(records)
  const views = productionViews(records, now)
  const documents = attachedDocuments(records)
  let lastNote = 77_000

  /** Registers the routes for the notes of one kind of owner. */
  function serve(
    { get, post, put, delete: remove }: Api,
    path: 'productionInstances/:prdInstanceId' | 'productionInstances/:prdInstanceId/stages/:stageId' | 'productionOrders/:prdInstanceId',
    ownerOf: (call: Call) => Owner,
  ) {
    const contentIn = (body: Fields) => body.text('content').trim() || refuseForm({ notes: [requiredField] })
    function writable(call: Call) {
      const owner = ownerOf(call)
      requireRight(!owner.archived)
      return owner
    }
    function noteAt(call: Call) {
      const { notes, place } = writable(call)
      const note: NoteRecord = notes.find(({ id }) => String(id) === call.params.id) ?? refuseAsMissing()
      if (note.userId !== call.caller.user.id) rights.requireLeader(call.caller, place)
      return { notes, note }
    }

    // The newest note comes first.
    get(`${path}/notes`, call => pageOf(ownerOf(call).notes.toReversed(), call.query, {}, views.note))
    post(`${path}/notes`, call => {
      const note = { id: ++lastNote, userId: call.caller.user.id, content: contentIn(call.body), insertTime: now(), lastModifiedTime: 0 }
      note.lastModifiedTime = note.insertTime
      writable(call).notes.push(note)
      return views.note(note)
    })
    put(`${path}/notes/:id`, call =>
      views.note(Object.assign(noteAt(call).note, { content: contentIn(call.body), lastModifiedTime: now() })),
    )
    remove(`${path}/notes/:id`, call => {
      const { notes, note } = noteAt(call)
      notes.splice(notes.indexOf(note), 1)
    })
    get(`${path}/documents`, call => pageOf(documents.of(ownerOf(call).id, call.caller.user), call.query, {}, document => document))
  }

  for (const path of ['productionInstances/:prdInstanceId', 'productionInstances/:prdInstanceId/stages/:stageId'] as const) {
    serve(at('vorkanta-production'), path, call => {
      const run = rights.runAt(call, call.params.prdInstanceId)
      const { id, noteList } = call.params.stageId ? rights.stageIn(run, call.params.stageId) : run
      return { id, notes: noteList, place: rights.placeOf(run), archived: run.archived }
    })
  }
  serve(at('vorkanta-production-order'), 'productionOrders/:prdInstanceId', call => {
    const { id, noteList, itemId, subProductionIds } = rights.orderAt(call, call.params.prdInstanceId)
    return { id, notes: noteList, place: items.get(itemId), archived: productions.find(subProductionIds[0])?.archived ?? false }
  })
}
