/*
 * Adds, corrects and removes counts of good pieces and scraps that were typed in. Every route
 * finds the stage through the caller's rights and requires an editor before it touches a count.
 * New counts go through the life cycle of productions, while corrections and removals work
 * directly on the list in the stage.
 */
import type { Call } from '../core/api.ts'
import type { Fields } from '../core/fields.ts'
import { stageIdOf } from '../production/productionCopies.ts'
import { productionLifeCycle } from '../production/productionLifeCycle.ts'
import { productionRights } from '../production/productionRights.ts'
import { productionViews } from '../production/productionViews.ts'
import type { StageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import type { Service } from '../server.ts'

const outside: Message = { en: 'The stage wasn’t running at that time.', it: 'La fase non era in corso in quel momento.' }
const notByHand: Message = {
  en: 'Only values that were entered by hand can be changed.',
  it: 'Si possono modificare solo i valori inseriti a mano.',
}

/** Piece counts that people enter by hand, while a stage runs or later. */
export const samplings: Service = ({ at, records, notify, now }) => {
  const { post, put, delete: remove } = at('vorkanta-production')
  const lifeCycle = productionLifeCycle(records, now, notify)
  const rights = productionRights(records)
  const views = productionViews(records, now)

  // Accepts a time from the start of the stage to a minute after its end, or after the current
  // time if it still runs. A stage that ended at 1,000,000 ms takes times up to 1,060,000. A stage
  // that hasn't started takes none.
  function readTime(body: Fields, { startTime, endTime }: StageRecord) {
    const timestamp = body.number('timestamp')
    // Allows for a minute of difference between the clocks of client and server.
    if (timestamp === null || !startTime || timestamp < startTime || timestamp > (endTime ?? now()) + 60_000)
      return refuseForm({ date: [outside] })
    return timestamp
  }

  post('pieceSamplings', call => {
    const { body } = call
    const { run, stage } = rights.stageAt(call, body.number('stageId') ?? 0)
    rights.requireEditor(call, run, stage)
    const timestamp = readTime(body, stage)
    const counts = [
      ['good', body.number('goodValue')],
      ['scraps', body.number('scrapsValue')],
    ] as const
    // An empty field adds nothing, while a 0 is recorded as a count.
    const added = counts.flatMap(([kind, value]) =>
      value === null ? [] : lifeCycle.record(run, stage, { kind, value, timestamp, source: 'HUMAN', valid: true }),
    )
    // If both counts were sent, only the good pieces are returned. A form that led to no record is
    // refused.
    return added[0] ? views.sampling(stage, added[0]) : refuseForm({ good_pieces: [requiredField] })
  })

  function samplingAt(call: Call<'id'>) {
    // The id of a sampling is enough to work out its stage, so the path doesn't have to name one.
    const { run, stage } = rights.stageAt(call, stageIdOf(Number(call.params.id)))
    rights.requireEditor(call, run, stage)
    const sampling = stage.samplings.find(({ id }) => String(id) === call.params.id) ?? refuseAsMissing()
    if (sampling.source !== 'HUMAN') refuse(400, 95, notByHand)
    return { stage, sampling }
  }

  put('pieceSamplings/:id', call => {
    const { stage, sampling } = samplingAt(call)
    const value = call.body.number('lastModifiedValue')
    if (value === null || value < 0) refuseForm({ value: [requiredField] })
    // The time is checked before anything is assigned, so a refused time leaves the old value in
    // place as well.
    Object.assign(sampling, { value, timestamp: readTime(call.body, stage) })
    // A corrected time can move the count past others, and the list is kept in order of time.
    stage.samplings.sort((one, other) => one.timestamp - other.timestamp)
    return views.sampling(stage, sampling)
  })

  remove('pieceSamplings/:id', call => {
    const { stage, sampling } = samplingAt(call)
    stage.samplings.splice(stage.samplings.indexOf(sampling), 1)
  })
}
