import { createHmac, randomBytes } from 'node:crypto'

/** Nobody can reckon a password from the name of its account. */
const key = randomBytes(32)

/** A password that the platform issues: the same for the same account, until the platform starts anew. */
export const secretOf = (account: string) => createHmac('sha256', key).update(account).digest('base64url').slice(0, 20)
