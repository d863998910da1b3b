import type { LoginSession } from '../records'
import { clearStorage, isRecord, readStored, readText, writeStored, writeText } from '../storage'

const isSession = (value: unknown): value is LoginSession =>
  isRecord(value) && typeof value.accessToken === 'string' && typeof value.tokenExpirationTimestamp === 'number' && Array.isArray(value.roles)

/** Read afresh at every call: another tab may have signed out. */
export const getUser = () => readStored(localStorage, 'logged-user', isSession)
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
