import { computed } from 'vue'
import { getBuManagement } from '@/core/organisation/UsersService'
import { useLoad } from '@/core/server/useLoad'
import { isSystemAdmin } from '@/core/session/authUserUtils'

/** Whether the user may see figures of the whole group, as administrators and managers of business units may. Undefined while loading. */
export function useGroupChoice() {
  const choice = useLoad(async () => isSystemAdmin() || Boolean((await getBuManagement()).total))
  return computed(() => choice.value ?? (choice.failed ? false : undefined))
}
