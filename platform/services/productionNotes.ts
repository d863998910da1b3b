import type { Call } from '../api.ts'
import { pageOf } from '../collection.ts'
import type { Fields } from '../fields.ts'
import { productionRights } from '../productionRights.ts'
import { productionViews } from '../productionViews.ts'
import type { NoteRecord } from '../records.ts'
import { refuseAsMissing, refuseForm, requiredField } from '../refusal.ts'
import { requireRight } from '../rights.ts'
import type { Service } from '../server.ts'

/** What people write about a production, or attach to it. */
export const productionNotes: Service = ({ at, records, now }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production')
  const rights = productionRights(records)
  const views = productionViews(records, now)

  let lastNote = 77_000

  /** Both a production and each of its stages have notes, at addresses of the same shape. */
  for (const owner of ['productionInstances/:prdInstanceId', 'productionInstances/:prdInstanceId/stages/:stageId'] as const) {
    const ownerOf = (call: Call) => {
      const run = rights.runAt(call, call.params.prdInstanceId)
      return { run, notes: (call.params.stageId ? rights.stageIn(run, call.params.stageId) : run).noteList }
    }
    const contentIn = (body: Fields) => body.text('content').trim() || refuseForm({ notes: [requiredField] })
    function writable(call: Call) {
      const { run, notes } = ownerOf(call)
      requireRight(!run.archived)
      return { run, notes }
    }
    function noteAt(call: Call) {
      const { run, notes } = writable(call)
      const note: NoteRecord = notes.find(({ id }) => String(id) === call.params.id) ?? refuseAsMissing()
      if (note.userId !== call.caller.user.id) rights.requireLeader(call.caller, run.lineId)
      return { notes, note }
    }

    get(`${owner}/notes`, call => pageOf(ownerOf(call).notes, call.query, {}, views.note))
    post(`${owner}/notes`, (call) => {
      const note = { id: ++lastNote, userId: call.caller.user.id, content: contentIn(call.body), insertTime: now(), lastModifiedTime: 0 }
      note.lastModifiedTime = note.insertTime
      writable(call).notes.push(note)
      return views.note(note)
    })
    put(`${owner}/notes/:id`, call => views.note(Object.assign(noteAt(call).note, { content: contentIn(call.body), lastModifiedTime: now() })))
    remove(`${owner}/notes/:id`, (call) => {
      const { notes, note } = noteAt(call)
      notes.splice(notes.indexOf(note), 1)
    })
    get(`${owner}/documents`, (call) => {
      ownerOf(call)
      return pageOf([], call.query, {}, () => undefined)
    })
  }
}
