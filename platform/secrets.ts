import { createHmac, randomBytes } from 'node:crypto'

/** Who knows an account can't work its password out. */
const key = randomBytes(32)

/** A password that the platform issues: the same for the same account until the platform stops. */
export const secretOf = (account: string) => createHmac('sha256', key).update(account).digest('base64url').slice(0, 12)
