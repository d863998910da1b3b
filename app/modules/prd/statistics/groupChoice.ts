import { shallowRef } from 'vue'
import { getBuManagement } from '@/core/organisation/UsersService'
import { reported } from '@/core/server/server'
import { isSystemAdmin } from '@/core/session/authUserUtils'

/** Whether the user may measure his whole group: administrators may, and whoever manages business units. Until that is known, no. */
export function useGroupChoice() {
  const isOffered = shallowRef(isSystemAdmin())
  if (!isOffered.value) getBuManagement().then(({ total }) => isOffered.value = Boolean(total)).catch(reported)
  return isOffered
}
