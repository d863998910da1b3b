import { pageOf } from '../collection.ts'
import type { Call } from '../api.ts'
import type { Fields } from '../fields.ts'
import { stageIdOf } from '../productionCopies.ts'
import { productionCourse } from '../productionCourse.ts'
import { productionRights } from '../productionRights.ts'
import { productionViews } from '../productionViews.ts'
import type { NoteRecord, StageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm, requiredField } from '../refusal.ts'
import { requireRight } from '../rights.ts'
import type { Service } from '../server.ts'

const outside: Message = { en: 'The stage wasn’t running at that time.', it: 'La fase non era in corso in quel momento.' }
const notByHand: Message = { en: 'Only values that were entered by hand can be changed.', it: 'Si possono modificare solo i valori inseriti a mano.' }

/** What people add to a production while it runs and afterwards: counts and notes. */
export const samplings: Service = ({ at, records, tell, now }) => {
  const { get, post, put, delete: remove } = at('vorkanta-production')
  const course = productionCourse(records, now, tell)
  const rights = productionRights(records)
  const views = productionViews(records, now)

  function readTime(body: Fields, { startTime, endTime }: StageRecord) {
    const timestamp = body.number('timestamp')
    // Clocks differ by some seconds.
    if (timestamp === null || !startTime || timestamp < startTime || timestamp > (endTime ?? now()) + 60_000) return refuseForm({ date: [outside] })
    return timestamp
  }

  post('pieceSamplings', (call) => {
    const { body } = call
    const { run, stage } = rights.stageAt(call, body.number('stageId') ?? 0)
    rights.requireEditor(call, run, stage)
    const timestamp = readTime(body, stage)
    const counts = [['good', body.number('goodValue')], ['scraps', body.number('scrapsValue')]] as const
    const added = counts.flatMap(([kind, value]) => value === null ? [] : course.record(run, stage, { kind, value, timestamp, source: 'HUMAN', valid: true }))
    return added[0] ? views.sampling(stage, added[0]) : refuseForm({ good_pieces: [requiredField] })
  })

  function samplingAt(call: Call<'id'>) {
    const { run, stage } = rights.stageAt(call, stageIdOf(Number(call.params.id)))
    rights.requireEditor(call, run, stage)
    const sampling = stage.samplings.find(({ id }) => String(id) === call.params.id) ?? refuseAsMissing()
    if (sampling.source !== 'HUMAN') refuse(400, 95, notByHand)
    return { stage, sampling }
  }

  put('pieceSamplings/:id', (call) => {
    const { stage, sampling } = samplingAt(call)
    const value = call.body.number('lastModifiedValue')
    if (value === null || value < 0) refuseForm({ value: [requiredField] })
    Object.assign(sampling, { value, timestamp: readTime(call.body, stage) })
    stage.samplings.sort((one, other) => one.timestamp - other.timestamp)
    return views.sampling(stage, sampling)
  })

  remove('pieceSamplings/:id', (call) => {
    const { stage, sampling } = samplingAt(call)
    stage.samplings.splice(stage.samplings.indexOf(sampling), 1)
  })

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
