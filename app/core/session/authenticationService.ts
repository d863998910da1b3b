import type { LoginSession } from '../records'
import { deviceUtil } from '@/device/device'
import { debug } from '../log'
import { normaliseSession } from '../records'
import { refuse } from '../server/errorMapping'
import { getAuthResourcePath } from '../server/restUtils'
import { post, postFor, reported, ServerError } from '../server/server'
import { appConfig } from '../settings'
import { followOtherTabs, isUserReplaced, showNewUser, showStoredUser } from './shownUser'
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

/** Group id of the branded demo edition. */
const dalvorneGroup = 77

async function getDeviceSystem() {
  const deviceInfo = await deviceUtil.describe()
  debug('Device info:', deviceInfo)
  return deviceInfo
}

let refreshTimer: ReturnType<typeof setTimeout> | undefined
const minute = 60_000

/** Schedules the token refresh. Polls the clock every minute, since a long timer is suspended while the machine sleeps, and limited to 24 days. */
function refreshAt(time: number) {
  clearTimeout(refreshTimer)
  const left = time - Date.now()
  if (left > 0) refreshTimer = setTimeout(refreshAt, Math.min(left, minute), time)
  else void refresh()
}

const refreshIn = (delay: number) => refreshAt(Date.now() + delay)

/** Stores a refreshed session. If several tabs refresh at once, the one that expires last wins. After a logout it is discarded. */
function storeRefreshed(session: LoginSession, before: LoginSession) {
  const stored = getUser()
  if (!stored || isUserReplaced()) return
  if (stored.accessToken === before.accessToken || stored.tokenExpirationTimestamp < session.tokenExpirationTimestamp) storeUser(session)
}

/** Token refresh. Every tab does it, since any of them may be the last one open. */
async function refresh() {
  const deviceInfo = await getDeviceSystem()
  const before = getUser()
  // Signed out in another tab, where the same user may sign in again.
  if (!before) return refreshIn(appConfig.refreshTokenTimer)
  try {
    storeRefreshed(
      await postFor<LoginSession>(getAuthResourcePath('refreshToken'), { deviceInfo }, {}, { mayGiveUp: true, quiet: true }).then(
        normaliseSession,
      ),
      before,
    )
    refreshIn(appConfig.refreshTokenTimer)
  } catch (error) {
    if (!(error instanceof ServerError)) throw error
    // No network, as just after waking up from sleep: retry later without an error message.
    if (error.status === -1) return refreshIn(10 * minute)
    refuse(error, before.accessToken)
    reported(error)
    // No retry after a refusal, unless another tab has refreshed the token meanwhile.
    if (getUser()?.accessToken !== before.accessToken) refreshIn(appConfig.refreshTokenTimer)
  }
}

/** Drops an expired session, or refreshes a valid one. */
export function startSession() {
  const session = getUser()
  if (session && Date.now() > session.tokenExpirationTimestamp) invalidateUser()
  else if (session) void refresh()
  showStoredUser()
  followOtherTabs()
}

export async function login(form: LoginForm) {
  const deviceInfo = await getDeviceSystem()
  const session = await postFor<LoginSession>(
    getAuthResourcePath('login'),
    { ...form, deviceInfo },
    {},
    { mayGiveUp: true, quiet: true },
  ).then(normaliseSession)
  showNewUser(form.username, session)
  refreshIn(appConfig.refreshTokenTimer)
  setDalvorneSession(appConfig.isDemo && Number(session.group.id) === dalvorneGroup)
  return session
}

/** The caller has to reload the page afterwards. */
export async function logout() {
  await post(getAuthResourcePath('logout'), {}, {}, { mayGiveUp: true })
  clearTimeout(refreshTimer)
  invalidateUser()
}

export const changePassword = (form: PasswordForm) => post(getAuthResourcePath('passwordChange'), form)
