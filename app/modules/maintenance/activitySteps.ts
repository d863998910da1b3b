import type { PlannedActivity } from './records'
import type { ActivityAction } from './activityRules'
import { accept, actionIcons } from '@/requests/actions/perform'
import * as mntCompleteActivityModal from './report/mntCompleteActivityModal'
import kind from './requests/requestKind'
import * as editMntActivityPlanModal from './shared/editMntActivityPlanModal'

export const activityIcons: Record<ActivityAction, string> = {
  ...actionIcons,
  partecipate_in_the_work: actionIcons.accept_request,
  repeat: 'fa-clone',
  rescheduling: 'fa-calendar',
  edit: actionIcons.edit_request,
  download_report: 'fa-download',
  enter_in_the_activity: actionIcons.enter_in_the_request,
  fill: 'fa-check',
}

/** Asks before it takes an activity upon the user; answers with its request as it is then. */
export const partecipate = ({ request }: PlannedActivity) => accept(kind, request, { question: 'partecipate_in_the_work_question' })

/** What card and page do alike; each answers with the activity as it is then, or nothing when it stays as it was. */
export const changes = {
  rescheduling: ({ id }: PlannedActivity) => editMntActivityPlanModal.reschedule(id),
  edit: ({ id }: PlannedActivity) => editMntActivityPlanModal.open(id),
  close: ({ id }: PlannedActivity) => mntCompleteActivityModal.open(id),
  edit_closure: ({ id }: PlannedActivity) => mntCompleteActivityModal.edit(id),
}
