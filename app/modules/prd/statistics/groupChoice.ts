import { shallowRef } from 'vue'
import { getBuManagement } from '@/core/organisation/UsersService'
import { reported } from '@/core/server/server'
import { isSystemAdmin } from '@/core/session/authUserUtils'

/** Whether the user may measure his whole group: administrators may, and whoever manages business units. Missing until that is known. */
export function useGroupChoice() {
  const isOffered = shallowRef<boolean | undefined>(isSystemAdmin() || undefined)
  if (!isOffered.value)
    void getBuManagement()
      .catch(reported)
      .then(answer => (isOffered.value = Boolean(answer?.total)))
  return isOffered
}
