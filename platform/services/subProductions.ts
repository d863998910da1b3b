/*
 * Lets leaders plan, start and move sub-productions through their stages, and lets operators
 * report their own work on them. A handler first finds the part or stage, then checks the rights
 * and the present state, and only then hands the change to `lifeCycle`, which is shared by all
 * handlers. Screens may be out of date, so the handlers compare the request with the records and
 * refuse with one of the `refusals` when the order or the work has moved on.
 */
import { isMissingInOrder, isReqPropInserted } from '../../app/modules/prd/shared/properties/requiredProperties.ts'
import type { Call } from '../core/api.ts'
import type { Fields } from '../core/fields.ts'
import { orderLifeCycle, type WorkStep, workSteps } from '../orders/orderLifeCycle.ts'
import { currentOperatorsOf, isRunnable, isWorkCompleted, currentPartOf } from '../orders/orderFigures.ts'
import { orderRights } from '../orders/orderRights.ts'
import { orderViews } from '../orders/orderViews.ts'
import { propertiesDue } from '../production/productionLifeCycle.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import { fillProperties, readStage, readTimes } from '../production/productionForms.ts'
import { leaders } from '../production/productionNotices.ts'
import { stageEnded } from '../production/productionRights.ts'
import type { ProductionRecord, StageRecord } from '../records.ts'
import { type Message, refuse, refuseAsForbidden, refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import { userOf } from '../core/rights.ts'
import type { Service } from '../server.ts'

const refusals = {
  started: { en: 'This sub-production has been started in the meantime.', it: 'Nel frattempo questa sottolavorazione è stata avviata.' },
  movedOn: { en: 'The order has moved on in the meantime.', it: 'Nel frattempo l’ordine è andato avanti.' },
  unfilled: { en: 'Some required properties have no value yet.', it: 'Alcune proprietà obbligatorie non hanno ancora un valore.' },
  blocked: { en: 'A blocking request of this stage is still open.', it: 'Una richiesta bloccante di questa fase è ancora aperta.' },
  atWork: { en: 'Not all operators of this stage have finished.', it: 'Non tutti gli operatori di questa fase hanno finito.' },
  notYet: { en: 'Work on this stage can’t begin yet.', it: 'Il lavoro su questa fase non può ancora iniziare.' },
  otherwise: { en: 'The state of your work has changed in the meantime.', it: 'Nel frattempo lo stato del tuo lavoro è cambiato.' },
  ended: { en: 'The activity has already ended.', it: 'L’attività è già terminata.' },
  duration: { en: 'The working duration is not valid.', it: 'La durata del lavoro non è valida.' },
} satisfies Record<string, Message>

/** The parts of production orders (sub-productions), their stages, and the work of operators on them. */
export const subProductions: Service = ({ at, records, notify, now }) => {
  const { get, post, put } = at('vorkanta-production-order')
  const { users } = records
  const lifeCycle = orderLifeCycle(records, now, notify)
  const rights = orderRights(records)
  const views = orderViews(records, now)
  const view = (run: ProductionRecord, { caller }: Call) => views.subProduction(run, caller.user)
  // All parts of the order, including the given one. Whether a stage can run, and which part is
  // current, depends on the others.
  const partsBeside = (run: ProductionRecord) => lifeCycle.partsOf(lifeCycle.orderOf(run))

  // Finds the part for a request that changes it: the caller has to lead at its place, and the
  // part has to be open.
  function ledAt(call: Call) {
    const run = rights.partAt(call)
    rights.requireLeader(call.caller, rights.placeOf(run))
    rights.requireOpen(run)
    return run
  }
  // Makes no check for leaders or for an open part, since operators use it too. Each handler has
  // to add the checks it needs.
  function stageAt(call: Call<'instanceId' | 'stageId'>) {
    const run = rights.partAt(call, call.params.instanceId)
    return { run, stage: rights.stageIn(run, call.params.stageId) }
  }

  /** The ids of the operators in a form, which names them by `id` or `vrkId`. They must belong to the group. */
  const operatorsIn = (body: Fields, { groupId }: ProductionRecord) => [
    ...new Set(
      body
        .records('operators')
        .filter(sent => sent.flag('currentlyInvolved') !== false)
        .map(sent => {
          const user = users.find(sent.record('user').text('id')) ?? userOf(records, sent.record('user').text('vrkId'))
          // A user of another group is answered like one who doesn't exist, so the reply doesn't
          // reveal that the id is in use.
          return user?.groupId === groupId ? user.id : refuseAsMissing()
        }),
    ),
  ]

  /** Operators read their own stages only, as activities. */
  get('subProductions/:id', call => {
    const run = rights.partAt(call)
    // Reading needs a leader but, unlike `ledAt`, no open part, so finished parts can still be
    // viewed.
    rights.requireLeader(call.caller, rights.placeOf(run))
    return view(run, call)
  })

  put('subProductions/:id', call => {
    const run = ledAt(call)
    // Without notes in the body the last argument is false, which `Object.assign` ignores, so the
    // present notes stay. Empty notes are sent on purpose and become null.
    Object.assign(run, readTimes(call.body, run), call.body.has('notes') && { notes: call.body.text('notes') || null })
    fillProperties(run.properties, call.body.records('properties'))
    return view(run, call)
  })

  post('subProductions/:id/start', call => {
    const { body, caller } = call
    const run = ledAt(call)
    // A part can be started once. This catches a second leader who still has the planning form
    // open.
    if (run.instantiated) refuse(400, 126, refusals.started)
    const stages = run.stages.map((stage, index) => {
      // Stages in the form are numbered from 1, so the stage at index 0 belongs to number 1. The
      // order in which the form lists them doesn't matter.
      const form = body.records('stages').find(sent => sent.number('sequenceOrderNumber') === index + 1)
      return { stage, form, operators: form ? operatorsIn(form, run) : [] }
    })
    // A stage without a form has no operators either and is refused here, which is what makes
    // `form!` below valid. All stages are checked before the first one is changed.
    if (stages.some(({ operators }) => !operators.length)) refuseForm({ assign_operators: [requiredField] })
    fillProperties(run.properties, body.records('properties'))
    if (body.has('notes')) run.notes = body.text('notes') || null
    for (const { stage, form, operators } of stages) {
      readStage(form!, stage)
      lifeCycle.assign(run, stage, operators, caller.user)
    }
    // Comes after the loop, so that each stage already has its operators and its form values when
    // the part is instantiated.
    lifeCycle.instantiate(run, caller.user)
    return view(run, call)
  })

  /** Looks up the current stage for a leader. The request fails if it names another one, since the order has moved on then. */
  function currentAt(call: Call) {
    const run = ledAt(call)
    const stage = currentStageOf(run)
    // Three things have to agree: the part has a current stage, the part is the current one of its
    // order, and the leader's screen showed that same stage. The id is compared as text because
    // the form sends it so.
    return stage && currentPartOf(partsBeside(run)) === run && String(stage.id) === call.body.text('stageId')
      ? { run, stage }
      : refuse(400, 92, refusals.movedOn)
  }
  post('subProductions/:id/pause', call => {
    const { run, stage } = currentAt(call)
    if (stage.status !== 'ACTIVE') refuse(400, 92, refusals.movedOn)
    lifeCycle.pause(run, stage, call.caller.user)
  })
  post('subProductions/:id/resume', call => {
    const { run, stage } = currentAt(call)
    // Resumes each paused operator on their own, and leaves those in another state as they are. If
    // nobody is paused, the screen was out of date.
    const resting = currentOperatorsOf(stage).filter(({ status }) => status === 'PAUSED')
    if (!resting.length) refuse(400, 92, refusals.movedOn)
    for (const work of resting) lifeCycle.applyWorkStep(run, stage, work, 'resume', call.caller.user)
  })
  post('subProductions/:id/nextStage', call => {
    const { run, stage } = currentAt(call)
    // The order of these checks decides which message a leader sees first: unfinished work, then a
    // blocking request, then missing properties.
    if (!isWorkCompleted(stage)) refuse(400, 92, refusals.atWork)
    if (lifeCycle.isBlocked(stage)) refuse(400, 94, refusals.blocked)
    // The last stage of the last part also ends the order, so the order's own required properties
    // are due as well. With two parts of three stages, that is stage 3 of part 2 only.
    const isLast = run === partsBeside(run).at(-1) && stage === run.stages.at(-1)
    if (!isReqPropInserted([...propertiesDue(run, stage), ...(isLast ? lifeCycle.orderOf(run).properties : [])], isMissingInOrder))
      refuse(400, 93, refusals.unfilled)
    lifeCycle.advance(run, stage, call.caller.user)
  })

  put('subProductions/:instanceId/stages/:stageId', call => {
    const { body, caller } = call
    const { run, stage } = stageAt(call)
    rights.requireOpen(run)
    rights.requireEditor(call, run, stage)
    // Times and operators are read before the stage is changed, so a refusal in either leaves it
    // untouched.
    const times = readTimes(body, stage)
    const operators = operatorsIn(body, run)
    readStage(body, stage)
    Object.assign(stage, times)
    // Editors who aren't leaders can change times and form values, but their operators are
    // ignored. For leaders the meaning of the list depends on the stage: corrected durations once
    // it has ended, assignments before that.
    if (rights.holds(caller, rights.placeOf(run), leaders)) {
      if (stage.endTime) readDurations(body, stage)
      // Forms that only fill in properties send no operators.
      else if (operators.length) lifeCycle.assign(run, stage, operators, caller.user)
    }
    return views.stage(run, stage, caller.user)
  })

  /** Reads corrected working times of a stage that has ended. */
  function readDurations(body: Fields, { operators }: StageRecord) {
    for (const sent of body.records('operators')) {
      // An operator who isn't on the stage is skipped, as is a missing or negative duration, so
      // one such entry doesn't refuse the form. A duration of 0 is stored.
      const work = operators.find(({ userId }) => String(userId) === sent.record('user').text('id'))
      const duration = sent.number('actualDuration')
      if (work && duration !== null && duration >= 0) work.duration = duration
    }
  }

  // Each work step gets its own endpoint. `from` is the status that the operator's work must have
  // for this step. The cast restores the key type, which `Object.entries` widens to string.
  for (const [step, { from }] of Object.entries(workSteps) as [WorkStep, (typeof workSteps)[WorkStep]][]) {
    post(`subProductions/:instanceId/stages/:stageId/${step}`, call => {
      const { run, stage } = stageAt(call)
      if (stage.endTime) refuse(400, 92, stageEnded)
      // Operators act on their own work only. Whoever isn't among the current operators of the
      // stage is refused, leaders included.
      const work = currentOperatorsOf(stage).find(({ userId }) => userId === call.caller.user.id) ?? refuseAsForbidden()
      // Only the start depends on the other parts of the order. The other steps follow from work
      // that has begun.
      if (step === 'start' && !isRunnable(partsBeside(run), stage)) refuse(400, 92, refusals.notYet)
      if (work.status !== from) refuse(400, 92, refusals.otherwise)
      lifeCycle.applyWorkStep(run, stage, work, step, call.caller.user)
    })
  }

  post('subProductions/:instanceId/stages/:stageId/completeOperatorWork', call => {
    const { run, stage } = stageAt(call)
    rights.requireLeader(call.caller, rights.placeOf(run))
    rights.requireOpen(run)
    // Here the operator is named by `vrkId`, not by the id that the durations above use. The
    // search covers all operators of the stage, so that completed work is found and answered as
    // such.
    const work = stage.operators.find(({ userId }) => users.get(userId).vrkId === call.body.text('id')) ?? refuseAsMissing()
    // Checked before involvement, so a leader learns that the work has ended even if the operator
    // is no longer involved.
    if (work.status === 'COMPLETED') refuse(409, 91, refusals.ended)
    if (!work.currentlyInvolved || !isRunnable(partsBeside(run), stage)) refuse(400, 92, refusals.notYet)
    lifeCycle.complete(run, stage, work, call.caller.user)
  })

  put('subProductions/:instanceId/stages/:stageId/actualDuration', call => {
    const { run, stage } = stageAt(call)
    // Looks through all operators, not only the current ones, so somebody who was taken off the
    // stage can still correct their time.
    const work = stage.operators.find(({ userId }) => userId === call.caller.user.id) ?? refuseAsForbidden()
    rights.requireOpen(run)
    // A duration can be corrected once there is a final one: when the operator's own work is
    // completed, or when the stage has ended.
    if (work.status !== 'COMPLETED' && !stage.endTime) refuseAsForbidden()
    const duration = call.body.number('actualDuration')
    if (duration === null || duration < 0) return refuse(400, 90, refusals.duration)
    work.duration = duration
    return views.stage(run, stage, call.caller.user)
  })
}
