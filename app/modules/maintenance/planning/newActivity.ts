import { modules } from '@/core/constants'
import { openAsRole } from '@/users/openAsRole'
import * as editMntActivityPlanModal from '../shared/editMntActivityPlanModal'

/** Plans an activity, and then shows it. */
export async function newActivity() {
  const saved = await editMntActivityPlanModal.open()
  if (saved) await openAsRole(modules.maintenance, 'activity', { params: { id: saved.id } })
}
