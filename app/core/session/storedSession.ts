import type { LoginSession } from '../records'
import { clearStorage, isRecord, readStored, readText, writeStored, writeText } from '../storage'

const isSession = (value: unknown): value is LoginSession =>
  isRecord(value) && typeof value.accessToken === 'string' && typeof value.tokenExpirationTimestamp === 'number' && Array.isArray(value.roles) && value.roles.every(isRecord)

let known: { text: string | null, session: LoginSession | null } | undefined

/** Looked up at every call, since another tab may have signed out; but a list asks for each picture, so it is only read when it has changed. */
export function getUser() {
  const text = readText(localStorage, 'logged-user')
  if (!known || known.text !== text) known = { text, session: readStored(localStorage, 'logged-user', isSession) }
  return known.session
}
export const storeUser = (session: LoginSession) => writeStored(localStorage, 'logged-user', session)

const isFlag = (value: unknown): value is boolean => typeof value === 'boolean'

/** Whether the branded edition is in use; null when that was never decided. */
export const isDalvorneSession = () => readStored(localStorage, 'dalvorne-session', isFlag)
export const setDalvorneSession = (flag: boolean) => writeStored(localStorage, 'dalvorne-session', flag)

/** Forgets everything but the remembered user name and a set branded edition. */
export function invalidateUser() {
  const email = readText(localStorage, 'remember-email')
  const isBranded = isDalvorneSession()
  clearStorage()
  if (email !== null) writeText(localStorage, 'remember-email', email)
  if (isBranded) setDalvorneSession(true)
}
