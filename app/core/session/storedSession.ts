import type { LoginSession } from '../records'
import { clearStorage, isRecord, readStored, readText, writeStored, writeText } from '../storage'

const isSession = (value: unknown): value is LoginSession =>
  isRecord(value)
  && typeof value.accessToken === 'string'
  && typeof value.tokenExpirationTimestamp === 'number'
  && Array.isArray(value.roles)
  && value.roles.every(isRecord)

let cached: { text: string | null; session: LoginSession | null } | undefined

/** Reads local storage on every call, since another tab may have changed it, but parses it only after a change, since lists call this for each image. */
export function getUser() {
  const text = readText(localStorage, 'logged-user')
  if (!cached || cached.text !== text) cached = { text, session: readStored(localStorage, 'logged-user', isSession) }
  return cached.session
}
export const storeUser = (session: LoginSession) => writeStored(localStorage, 'logged-user', session)

const isFlag = (value: unknown): value is boolean => typeof value === 'boolean'

/** Whether the branded edition is in use; null if that is undecided. */
export const isDalvorneSession = () => readStored(localStorage, 'dalvorne-session', isFlag)
export const setDalvorneSession = (flag: boolean) => writeStored(localStorage, 'dalvorne-session', flag)

/** Clears all stored data except the remembered user name and the branded edition. */
export function invalidateUser() {
  const email = readText(localStorage, 'remember-email')
  const isBranded = isDalvorneSession()
  clearStorage()
  if (email !== null) writeText(localStorage, 'remember-email', email)
  if (isBranded) setDalvorneSession(true)
}
