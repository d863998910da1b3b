import { computed } from 'vue'
import { getBuManagement } from '@/core/organisation/UsersService'
import { reportFailure, useLoad } from '@/core/server/useLoad'
import { isSystemAdmin } from '@/core/session/authUserUtils'

/** Whether the user may measure his whole group: administrators may, and whoever manages business units. Undefined until that is known. */
export function useGroupChoice() {
  if (isSystemAdmin()) return computed(() => true)
  const managed = useLoad(getBuManagement)
  reportFailure(managed)
  return computed(() => (managed.failed ? false : managed.value && managed.value.total > 0))
}
