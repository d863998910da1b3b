import type { LoginSession } from '../records'
import { readonly, shallowRef } from 'vue'
import { readText, writeText } from '../storage'
import { getUser, storeUser } from './storedSession'

const key = 'user-name'

/** Identifies the user by login name and group. The session contains only the group, so the name is stored separately. */
function storedUser() {
  const session = getUser()
  return session && `${readText(localStorage, key) ?? ''} ${session.group?.id}`
}

/** The user whose data this tab shows; null before the login. */
let shownUser: string | null = null

export const showStoredUser = () => void (shownUser = storedUser())

/** Login name of the user shown, to prefill the form after a sign-out. */
export const shownName = () => shownUser?.split(' ')[0]

/** Whether another tab has signed out the user shown here, or signed in another one. */
export const isUserChanged = () => storedUser() !== shownUser

/** Whether the stored session belongs to another user. This tab must not use it, or it would mix the data of two users. */
export const isUserReplaced = () => shownUser !== null && getUser() !== null && isUserChanged()

const signedOut = shallowRef(false)
/** Signed out with the page still open: by another tab, or by an expired session while a dialog was open. The user can sign in again and continue. */
export const isSignedOut = readonly(signedOut)

/** Stores the session after a login. If another user was shown here before, reloads the page to remove that user's data. */
export function showNewUser(name: string, session: LoginSession) {
  writeText(localStorage, key, name.toLowerCase())
  storeUser(session)
  if (isUserReplaced()) return void startAfresh()
  showStoredUser()
  signedOut.value = false
}

/** Reloads the program, which without a stored session starts with the login page. */
export const redirectToLoginPage = () => location.reload()

/** Clears this tab's data and reloads. The promise never resolves, so that the caller doesn't continue. */
export function startAfresh(): Promise<never> {
  sessionStorage.clear()
  location.reload()
  return new Promise(() => {})
}

/** Compares the stored session with the user shown; after a change, reloads or asks to sign in again. */
export function checkUser() {
  if (isUserReplaced()) return void startAfresh()
  signedOut.value = shownUser !== null && !getUser()
  // Session storage is per tab, so a sign-out in another tab hasn't cleared it.
  if (signedOut.value) sessionStorage.clear()
}

export function followOtherTabs() {
  addEventListener('storage', checkUser)
  document.addEventListener('visibilitychange', checkUser)
}
