import type { LoginSession } from '../records'
import { readonly, shallowRef } from 'vue'
import { readText, writeText } from '../storage'
import { getUser, storeUser } from './storedSession'

const key = 'user-name'

/** A session tells only the company of its user, so the name that he signed in with is kept beside it. */
function storedUser() {
  const session = getUser()
  return session && `${readText(localStorage, key) ?? ''} ${session.group?.id}`
}

/** Whom this tab shows: nobody until a session is there. */
let shownUser: string | null = null

export const showStoredUser = () => void (shownUser = storedUser())

/** The name of the user who was signed out, for him to sign in again. */
export const shownName = () => shownUser?.split(' ')[0]

/** Another tab has signed out the user whom this one shows, or signed somebody in. */
export const isUserChanged = () => storedUser() !== shownUser

/** The stored session is somebody else's: with it this tab would mix two people's work, and two companies'. */
export const isUserReplaced = () => shownUser !== null && getUser() !== null && isUserChanged()

const signedOut = shallowRef(false)
/** The user was signed out over his page: in another tab, or while he was at work in a dialog. He may sign in again and go on. */
export const isSignedOut = readonly(signedOut)

/** Somebody else gets none of the page that is still there. */
export function showNewUser(name: string, session: LoginSession) {
  writeText(localStorage, key, name.toLowerCase())
  storeUser(session)
  if (isUserReplaced()) return void startAfresh()
  showStoredUser()
  signedOut.value = false
}

/** With no stored session, the start of the program leads to the login page. */
export const redirectToLoginPage = () => location.reload()

/** Forgets all that this tab knows of its user; nothing comes after it. */
export function startAfresh(): Promise<never> {
  sessionStorage.clear()
  location.reload()
  return new Promise(() => {})
}

/** Looks whose session there is by now. */
export function checkUser() {
  if (isUserReplaced()) return void startAfresh()
  signedOut.value = shownUser !== null && !getUser()
  // Another tab can't clear what this one keeps of its lists.
  if (signedOut.value) sessionStorage.clear()
}

export function followOtherTabs() {
  addEventListener('storage', checkUser)
  document.addEventListener('visibilitychange', checkUser)
}
