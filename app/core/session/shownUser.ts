import type { LoginSession } from '../records'
import { readonly, shallowRef } from 'vue'
import { readText, writeText } from '../storage'
import { getUser, storeUser } from './storedSession'

const key = 'user-name'

/** A session tells only the company of its user, so the name that he signed in with is kept beside it. */
function storedUser() {
  const session = getUser()
  return session && `${readText(localStorage, key)} ${session.group?.id}`
}

/** Whom this tab shows: nobody until a session is there. */
let shownUser: string | null = null

export const showStoredUser = () => void (shownUser = storedUser())

export function showNewUser(name: string, session: LoginSession) {
  writeText(localStorage, key, name.toLowerCase())
  storeUser(session)
  showStoredUser()
}

/** Another tab has signed out the user whom this one shows, or signed somebody in. */
export const isUserChanged = () => storedUser() !== shownUser

/** The stored session is somebody else's: with it this tab would mix two people's work, and two companies'. */
export const isUserReplaced = () => shownUser !== null && getUser() !== null && isUserChanged()

const signedOut = shallowRef(false)
/** Another tab has signed the user out, who may sign in again there and go on here. */
export const isSignedOut = readonly(signedOut)

/** With no stored session, the start of the program leads to the login page. */
export const redirectToLoginPage = () => location.reload()

/** Forgets all that this tab knows of its user; nothing comes after it. */
export function startAfresh(): Promise<never> {
  sessionStorage.clear()
  location.reload()
  return new Promise(() => {})
}

function look() {
  if (isUserReplaced()) return void startAfresh()
  signedOut.value = shownUser !== null && !getUser()
  // The other tab can't clear what this one keeps of its lists.
  if (signedOut.value) sessionStorage.clear()
}

export function followOtherTabs() {
  addEventListener('storage', look)
  document.addEventListener('visibilitychange', look)
}
