import type { PlannedActivity } from './records'
import type { ActivityAction } from './activityRules'
import type { Request } from '@/requests/records'
import { confirmLightly } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'
import { MntRequestsService } from './MntRequestsService'
import * as mntCompleteActivityModal from './report/mntCompleteActivityModal'
import * as editMntActivityPlanModal from './shared/editMntActivityPlanModal'

export const activityIcons: Record<ActivityAction, string> = {
  partecipate_in_the_work: 'fa-thumbs-up',
  repeat: 'fa-clone',
  rescheduling: 'fa-calendar',
  edit: 'fa-pencil',
  close: 'fa-lock',
  edit_closure: 'fa-pencil',
  video_call: 'fa-video-camera',
  download_report: 'fa-download',
  enter_in_the_activity: 'fa-sign-in',
  ask_manager_support: 'fa-black-tie',
  ask_supervisor_support: 'fa-life-ring',
  add_maintenance_assistance: 'fa-user-plus',
  fill: 'fa-check',
}

/** Asks before it takes an activity upon the user; answers with its request as it is then. */
export async function partecipate({ request }: PlannedActivity) {
  let accepted: Request | undefined
  await confirmLightly(t('partecipate_in_the_work_question'), async () => {
    accepted = await MntRequestsService.acceptRequest(request.id)
  })
  return accepted
}

/** What card and page do alike; each answers with the activity as it is then, or nothing when it stays as it was. */
export const changes = {
  rescheduling: ({ id }: PlannedActivity) => editMntActivityPlanModal.reschedule(id),
  edit: ({ id }: PlannedActivity) => editMntActivityPlanModal.open(id),
  close: ({ id }: PlannedActivity) => mntCompleteActivityModal.open(id),
  edit_closure: ({ id }: PlannedActivity) => mntCompleteActivityModal.edit(id),
}
