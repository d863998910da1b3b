/*
 * Signs users in and out, renews their tokens, changes passwords, unlocks accounts and records
 * which contract a group has accepted. Login and token renewal both end in `sessionFor`, which
 * opens a session and builds the answer. Login raises the count of wrong passwords on the user
 * record and locks the account at the limit; a successful login or `unlockAccount` sets the count
 * back.
 */
import type { LoginSession } from '../../app/core/records.ts'
import type { Sent, SessionRecord, UserRecord } from '../records.ts'
import { type Message, refuse, refuseForm } from '../core/refusal.ts'
import { isSuperAdmin, mayWrite, requireRight } from '../core/rights.ts'
import { roleOf } from '../organisation/roles.ts'
import { type Caller, openSession, platformRoleOf } from '../core/sessions.ts'
import type { Service } from '../server.ts'
import { groupName } from '../organisation/views.ts'
import { newPassword } from './passwords.ts'

const mostWrongPasswords = 5

/**
 * All refusals of a login share status 401; clients can tell them apart by the code.
 */
const refuseLogin = (code: number, message: Message) => refuse(401, code, message)

export const auth: Service = ({ at, records }) => {
  const { get, post, put } = at('q6e-auth-web')
  const { users, groups, contracts } = records

  // `former` is the session being renewed; a login passes none.
  const sessionFor = (user: UserRecord, deviceInfo: string, former?: SessionRecord): Sent<LoginSession> => {
    const { token, expires } = openSession(records, user, deviceInfo, former)
    return {
      accessToken: token,
      tokenExpirationTimestamp: expires,
      roles: [roleOf(platformRoleOf(user))],
      group: groupName(groups.get(user.groupId)),
    }
  }

  post(
    'login',
    ({ body }) => {
      const email = body.text('username').trim().toLowerCase()
      const user = users.first(entry => entry.email.toLowerCase() === email)
      // This comes before the password test, so a locked account is refused even with the right
      // password, and its count stops rising.
      if (user?.accountLocked) {
        refuseLogin(22, {
          en: 'Your account is locked. Ask your administrator to unlock it.',
          it: 'Il tuo account è bloccato. Chiedi al tuo amministratore di sbloccarlo.',
        })
      }
      if (!user || user.password !== body.text('password')) {
        if (user) {
          // The fifth wrong password takes the count from 4 to 5 and sets the lock, but that
          // attempt still gets code 21. Code 22 follows from the next attempt on.
          user.wrongPasswords += 1
          user.accountLocked = user.wrongPasswords >= mostWrongPasswords
        }
        return refuseLogin(21, { en: 'Wrong e-mail or password.', it: 'E-mail o password errata.' })
      }
      // Tested after the password, so only someone who knows it learns that the account is
      // deactivated.
      if (user.accountDeactivated) {
        refuseLogin(23, { en: 'Your account has been deactivated.', it: 'Il tuo account è stato disabilitato.' })
      }
      if (!groups.get(user.groupId).active) {
        refuseLogin(24, { en: 'Your company’s access has been disabled.', it: 'L’accesso della tua azienda è stato disabilitato.' })
      }
      // Reached only when every test has passed: the right password for a deactivated account
      // leaves the count as it was.
      user.wrongPasswords = 0
      return sessionFor(user, body.text('deviceInfo'))
    },
    { open: true },
  )

  post('refreshToken', ({ caller, body }) => sessionFor(caller.user, body.text('deviceInfo'), caller.session))

  /** Revokes all tokens of this sign-in, also refreshed ones; the user's other devices stay signed in. */
  post('logout', ({ caller }) => {
    for (const session of records.sessions) if (session.signInId === caller.session.signInId) session.revoked = true
  })

  post('passwordChange', ({ caller, body }) => {
    if (body.text('oldPassword') !== caller.user.password) {
      refuseForm({ old_password: [{ en: 'The old password is wrong.', it: 'La vecchia password è errata.' }] })
    }
    caller.user.password = newPassword(body)
  })

  // The response doesn't reveal whether an account with this address exists.
  post('passwordRecovery', () => undefined, { open: true })

  /** These two routes take the user's `id`, while those of `vorkanta-core` take his `vrkId`. */
  function userAt(caller: Caller, id: string) {
    const user = users.get(id)
    // The right is tested against the group of the user being changed, not the caller's.
    requireRight(isSuperAdmin(caller) || mayWrite(caller, groups.get(user.groupId)))
    return user
  }
  put('users/:id/passwordChange', ({ caller, params, body }) => {
    Object.assign(userAt(caller, params.id), { password: newPassword(body) })
  })
  put('users/:id/unlockAccount', ({ caller, params }) => {
    // Both fields must be reset together. With the count left at 5, the next wrong password would
    // make it 6 and lock the account again.
    Object.assign(userAt(caller, params.id), { accountLocked: false, wrongPasswords: 0 })
  })

  get('groupContracts/latestVersion', ({ language }) => {
    // The last contract in the collection counts as the latest, so new versions must be added at
    // the end, and there must be at least one.
    const { id, text } = [...contracts].at(-1)!
    return { id, text: text[language] }
  })

  post('groupContracts/:id/acceptance', ({ caller, params }) => {
    requireRight(mayWrite(caller, caller.group))
    caller.group.acceptedContractId = contracts.get(params.id).id
  })
}
