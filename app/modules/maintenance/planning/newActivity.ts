import { modules } from '@/core/constants'
import { openAsRole } from '@/users/openAsRole'
import * as editMntActivityPlanModal from '../shared/editMntActivityPlanModal'

/** Opens the dialog for a new activity, then its page. */
export async function newActivity() {
  const saved = await editMntActivityPlanModal.open()
  if (saved) await openAsRole(modules.maintenance, 'activity', { params: { id: saved.id } })
}
