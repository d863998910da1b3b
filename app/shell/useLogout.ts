import { shallowRef } from 'vue'
import { reported } from '@/core/server/server'
import { logout } from '@/core/session/authenticationService'
import { redirectToLoginPage } from '@/core/session/shownUser'

/** Signs the user out. If the request fails, the session remains. */
export function useLogout() {
  const isLeaving = shallowRef(false)

  async function leave() {
    isLeaving.value = true
    try {
      await logout()
      redirectToLoginPage()
    } catch (error) {
      isLeaving.value = false
      reported(error)
    }
  }
  return { isLeaving, leave }
}
