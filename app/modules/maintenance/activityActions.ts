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

/** Assigns an activity to the user, after a confirmation; returns the changed request. */
export const partecipate = ({ request }: PlannedActivity) => accept(kind, request, { question: 'partecipate_in_the_work_question' })

/** Actions shared by card and page. They return the changed activity, or undefined if the user cancels. */
export const changes = {
  rescheduling: ({ id }: PlannedActivity) => editMntActivityPlanModal.reschedule(id),
  edit: ({ id }: PlannedActivity) => editMntActivityPlanModal.open(id),
  close: ({ id }: PlannedActivity) => mntCompleteActivityModal.open(id),
  edit_closure: ({ id }: PlannedActivity) => mntCompleteActivityModal.edit(id),
}
