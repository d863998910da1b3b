/*
 * Opens sessions and turns a token back into the user, group and platform role behind it.
 * openSession stores a record under a random token, and callerOf looks that token up in the same
 * collection. User and group are read again on each call, so a deactivation takes effect at the
 * next one, although the session record stays as it was.
 */
import { randomBytes } from 'node:crypto'
import { userTypes } from '../../app/core/constants.ts'
import type { GroupRecord, Records, SessionRecord, UserRecord } from '../records.ts'
import { refuse } from './refusal.ts'

const lifetime = 7 * 24 * 60 * 60 * 1000
/**
 * The order matters: platformRoleOf takes the first match, so a user with both SUPER_ADMIN and
 * ADMIN counts as SUPER_ADMIN.
 */
const platformRoles = [userTypes.SUPER_ADMIN, userTypes.SALES_AGENT, userTypes.ADMIN] as const
export type PlatformRole = (typeof platformRoles)[number] | typeof userTypes.USER

export interface Caller {
  user: UserRecord
  group: GroupRecord
  role: PlatformRole
  session: SessionRecord
}

/** Everybody has exactly one platform role. */
export const platformRoleOf = (user: UserRecord): PlatformRole => platformRoles.find(role => user.roles.includes(role)) ?? userTypes.USER

/**
 * A former session hands on its signInId, which ties refreshed tokens to one sign-in; its own
 * record isn't changed here.
 */
export const openSession = ({ sessions }: Records, user: UserRecord, deviceInfo: string, former?: SessionRecord) =>
  sessions.add({
    ...(former && { signInId: former.signInId }),
    token: randomBytes(24).toString('base64url'),
    userId: user.id,
    expires: Date.now() + lifetime,
    revoked: false,
    deviceInfo,
  })

/** Authenticates a token. Ends the request with 401 when the token is unknown, expired or revoked, or the account or group deactivated. */
export function callerOf({ sessions, users, groups }: Records, token: string): Caller {
  const session = sessions.first(entry => entry.token === token)
  if (token && !session) {
    refuse(401, 12, { en: 'Unknown session. Please sign in again.', it: 'Sessione sconosciuta. Accedi di nuovo.' })
  }
  // A session that is revoked, or whose expiry is exactly now, leaves user undefined, so these
  // cases end in the same refusal below as a deactivated account.
  const user = session && !session.revoked && session.expires > Date.now() ? users.find(session.userId) : undefined
  const group = groups.find(user?.groupId)
  if (!session || !user || user.accountDeactivated || !group?.active) {
    return refuse(401, 11, { en: 'Your session has expired. Please sign in again.', it: 'La sessione è scaduta. Accedi di nuovo.' })
  }
  return { user, group, session, role: platformRoleOf(user) }
}
