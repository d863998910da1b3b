import type { CheckResult } from '../../app/modules/maintenance/records.ts'
import type { Fields } from '../core/fields.ts'
import type { ActivityRecord, Records, RequestRecord } from '../records.ts'
import { refuseForm, requiredField } from '../core/refusal.ts'
import type { requestLifeCycle } from '../requests/requestLifeCycle.ts'
import type { requestForms } from '../requests/requestForms.ts'
import { roleSets } from '../requests/requestKinds.ts'
import type { RequestPeople } from '../requests/requestPeople.ts'

const results: CheckResult[] = ['SUCCESSFULLY_DONE', 'UNSUCCESSFULLY_DONE', 'UNDONE']
const { helper } = roleSets.maintenance

/** Reads the forms of planned activities: their tasks (checklist and questions), and later the results. */
export function activityForms(
  { users }: Pick<Records, 'users'>,
  people: RequestPeople,
  forms: ReturnType<typeof requestForms>,
  { join }: Pick<ReturnType<typeof requestLifeCycle>, 'join'>,
) {
  const entriesIn = (body: Fields, list: string, label: string) =>
    body.records(list).map((row, index) => {
      const entry = row.text('entry').trim() || refuseForm({ [label]: [requiredField] })
      return { id: index + 1, entry }
    })
  const tasksIn = (body: Fields): Pick<ActivityRecord, 'checkList' | 'questions'> => ({
    checkList: entriesIn(body, 'checkList', 'checklist').map(entry => ({ ...entry, value: null, notes: '' })),
    questions: entriesIn(body, 'questions', 'questions').map(entry => ({ ...entry, value: '' })),
  })

  /** Adds the users in the form to a request, if they have the role for it on its item. */
  function addHelpers(request: RequestRecord, sent: Fields) {
    for (const entry of sent.records('maintenanceAssistances')) {
      const sentUser = entry.record('user')
      const user = users.first(({ id, vrkId }) => vrkId === sentUser.text('vrkId') || String(id) === sentUser.text('id'))
      if (!user) continue
      if (people.rolesOn(request, user).includes(helper)) join(request, user, helper)
      const known = request.assistances.find(({ userId }) => userId === user.id)
      if (known && entry.has('involvementDuration')) known.duration = entry.number('involvementDuration')
    }
  }

  /** Updates an activity with the fields in the request body; the others stay as they are. */
  function fill(activity: ActivityRecord, request: RequestRecord, body: Fields) {
    for (const row of body.records('checkList')) {
      const check = activity.checkList.find(({ id }) => String(id) === row.text('id'))
      if (check && row.has('value')) check.value = results.find(result => result === row.text('value')) ?? null
      if (check && row.has('notes')) check.notes = row.text('notes')
    }
    for (const row of body.records('questions')) {
      const question = activity.questions.find(({ id }) => String(id) === row.text('id'))
      if (question && row.has('value')) question.value = row.text('value')
    }
    const sent = body.record('request')
    if (sent.has('title')) Object.assign(request, forms.openingIn(sent, 'maintenance', request.groupId))
    if (sent.has('replacements')) request.replacements = forms.replacementsIn(sent, request.groupId)
    addHelpers(request, sent)
  }

  /** The start and end of the work; both are required. */
  function workedIn(body: Fields): Pick<ActivityRecord, 'startTime' | 'endTime'> {
    const [startTime, endTime] = [body.number('startTime'), body.number('endTime')]
    if (startTime === null || endTime === null || endTime < startTime)
      refuseForm({ period: [{ en: 'This is not a period.', it: 'Periodo non valido.' }] })
    return { startTime, endTime }
  }

  /** Requires a value for every entry of the checklist and every question, in the request body or stored before. */
  function requireWhole(body: Fields, { checkList, questions }: ActivityRecord) {
    const isGap =
      (list: string) =>
      ({ id, value }: { id: number; value: string | null }) => {
        const sent = body.records(list).find(row => row.text('id') === String(id))
        return !(sent?.has('value') ? sent.text('value').trim() : value)
      }
    if (checkList.some(isGap('checkList'))) refuseForm({ checklist: [requiredField] })
    if (questions.some(isGap('questions'))) refuseForm({ questions: [requiredField] })
  }

  return { tasksIn, addHelpers, fill, workedIn, requireWhole }
}
