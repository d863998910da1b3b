import { computed } from 'vue'
import { getBuManagement } from '@/core/organisation/UsersService'
import { useLoad } from '@/core/server/useLoad'
import { isSystemAdmin } from '@/core/session/authUserUtils'

/** Whether the user may measure his whole group: administrators may, and whoever manages business units. Missing until that is known. */
export function useGroupChoice() {
  const choice = useLoad(async () => isSystemAdmin() || Boolean((await getBuManagement()).total))
  return computed(() => choice.value ?? (choice.failed ? false : undefined))
}
