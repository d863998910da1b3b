import { createHmac, randomBytes } from 'node:crypto'

/** A new random key at every start, so that passwords can't be computed from the names of accounts. */
const key = randomBytes(32)

/** The password that the platform issues for an account; it changes only when the platform restarts. */
export const secretOf = (account: string) => createHmac('sha256', key).update(account).digest('base64url').slice(0, 20)
