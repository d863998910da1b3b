import type { LoginSession } from '../records'
import { deviceUtil } from '@/device/device'
import { debug } from '../log'
import { getAuthResourcePath } from '../server/restUtils'
import { post, postFor, reported } from '../server/server'
import { appConfig } from '../settings'
import { followOtherTabs, showNewUser, showStoredUser } from './shownUser'
import { getUser, invalidateUser, setDalvorneSession, storeUser } from './storedSession'

export { getUser, invalidateUser, isDalvorneSession, setDalvorneSession } from './storedSession'

export interface LoginForm {
  username: string
  password: string
}

export interface PasswordForm {
  oldPassword: string
  password: string
  passwordConfirmation: string
}

/** Of the branded demonstration edition. */
const dalvorneGroup = 77

async function getDeviceSystem() {
  const deviceInfo = await deviceUtil.describe()
  debug('Device info:', deviceInfo)
  return deviceInfo
}

let refreshTimer: ReturnType<typeof setTimeout> | undefined

function renewLater() {
  clearTimeout(refreshTimer)
  refreshTimer = setTimeout(() => void refresh(), appConfig.refreshTokenTimer)
}

async function refresh() {
  const deviceInfo = await getDeviceSystem()
  const before = getUser()
  if (!before) return
  const session = await postFor<LoginSession>(getAuthResourcePath('refreshToken'), { deviceInfo }, {}, { repeatable: true }).catch(reported)
  // Whoever has signed out in the meantime stays signed out.
  if (session && getUser()?.accessToken === before.accessToken) {
    storeUser(session)
    renewLater()
  }
}

/** Drops a session that has run out, and renews any other. */
export function startSession() {
  const session = getUser()
  if (session && Date.now() > session.tokenExpirationTimestamp) invalidateUser()
  else if (session) void refresh()
  showStoredUser()
  followOtherTabs()
}

export async function login(form: LoginForm) {
  const deviceInfo = await getDeviceSystem()
  const session = await postFor<LoginSession>(getAuthResourcePath('login'), { ...form, deviceInfo }, {}, { repeatable: true })
  showNewUser(form.username, session)
  renewLater()
  setDalvorneSession(appConfig.isDemo && Number(session.group.id) === dalvorneGroup)
  return session
}

/** Reloading the page afterwards is the caller's task. */
export async function logout() {
  await post(getAuthResourcePath('logout'), {}, {}, { repeatable: true })
  clearTimeout(refreshTimer)
  invalidateUser()
}

export const changePassword = (form: PasswordForm) => post(getAuthResourcePath('passwordChange'), form)
export const forgotPassword = (email: string) => post(getAuthResourcePath('passwordRecovery'), { email })
